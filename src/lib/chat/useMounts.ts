import { useState } from 'react';

import type { Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { mountMarketKb, quoteMarketKb } from '@/lib/knowledge/client';

import { declineMount, resend } from './commands';
import type { MountNeeded } from './conversation';
import type { ConversationRunner, Shown } from './runner';

export interface Mounts {
  /** Set while public knowledge bases wait for the person's word, before the tutor can use them. */
  mountRequest: MountRequest | null;
  confirmMount(): void;
  declineMount(): void;
  /** Selects a public knowledge base, asking first where this conversation has yet to be allowed it. */
  mountForPicker(base: { id: string; name: string }): void;
}

interface MountRequest {
  names: string[];
  /** Who published them, as far as the server says. */
  creators: string[];
  isBusy: boolean;
  error?: string;
}

/** The knowledge bases that a question had to wait for, or that the person picks. `select` hears what was agreed to. */
export function useMounts(
  runner: ConversationRunner,
  { mount, sessionId }: Shown,
  t: Translate,
  select: (ref: string) => void = () => undefined,
): Mounts {
  const [picked, setPicked] = useState<Pick<MountNeeded, 'refs'> | null>(null);
  const [progress, setProgress] = useState<Pick<MountRequest, 'isBusy' | 'error'>>({ isBusy: false });
  const asked = picked ?? mount;

  function close() {
    setPicked(null);
    setProgress({ isBusy: false });
  }

  async function confirm() {
    if (!asked || progress.isBusy || !sessionId) return;
    setProgress({ isBusy: true });
    try {
      for (const { ref } of asked.refs) {
        await mountMarketKb(ref, 'session', sessionId);
        select(ref);
      }
    } catch (error) {
      return setProgress({ isBusy: false, error: errorText(t, error).slice(0, 200) });
    }
    close();
    if (!picked) runner.change((state) => resend(state, Date.now()));
  }

  async function pick({ id, name }: { id: string; name: string }) {
    // A conversation without a name has nowhere to add them: the tutor asks once it has one.
    if (!sessionId) return select(id);
    try {
      const quote = await quoteMarketKb(id, 'session', sessionId);
      if (quote.already_mounted) return select(id);
      setPicked({ refs: [{ ref: id, name: quote.name || name, creator: quote.creator_display_name }] });
    } catch (error) {
      await dialog.alert(errorText(t, error));
    }
  }

  return {
    mountRequest: asked && {
      names: asked.refs.map(({ name }) => name),
      creators: [...new Set(asked.refs.map(({ creator }) => creator))].filter(Boolean),
      ...progress,
    },
    confirmMount: () => void confirm(),
    declineMount() {
      if (!picked) runner.change((state) => declineMount(state, Date.now()));
      close();
    },
    mountForPicker: (base) => void pick(base),
  };
}
