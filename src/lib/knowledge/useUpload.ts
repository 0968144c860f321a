import { useState } from 'react';

import type { useIntake } from '@/lib/intake';
import type { UploadFile, UploadWatch } from '@/lib/upload';

import { useKnowledgeChange } from './queries';

interface Sending {
  intake: ReturnType<typeof useIntake>;
  send: (files: UploadFile[], watch: UploadWatch) => Promise<void>;
}

/**
 * Sends the files that were picked, and tells how far that is in percent. Where one fails, those that the server has
 * taken leave the list: another try sends only the rest.
 */
export function useUpload({ intake, send }: Sending) {
  const [percent, setPercent] = useState(0);
  const upload = useKnowledgeChange(async () => {
    const { files } = intake;
    let accepted = 0;
    setPercent(0);
    try {
      await send(
        files.map(({ uri, name, mimeType }) => ({ uri, name, type: mimeType })),
        {
          onProgress: (sent, all) => setPercent(Math.round((100 * sent) / all)),
          onAccepted: () => (accepted += 1),
        },
      );
    } catch (error) {
      intake.remove(...files.slice(0, accepted));
      throw error;
    }
  });
  return { ...upload, percent };
}
