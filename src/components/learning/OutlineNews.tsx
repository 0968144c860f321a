/*
 * Compares the revision with the last one it saw and shows a dismissible button when they differ;
 * the first revision counts as known.
 */
import { useEffect, useState } from 'react';

import { Button } from '@/components/ui/Button';
import { useTranslation } from '@/i18n';

/** Says for six seconds that the outline has changed since it was last read. */
export function OutlineNews({ revision }: { revision: string }) {
  const { t } = useTranslation();
  const [known, setKnown] = useState(revision);
  const [isVisible, setVisible] = useState(false);
  // Setting state while rendering makes React render again at once. Storing the new revision ends
  // the repetition.
  if (revision !== known) {
    setKnown(revision);
    setVisible(true);
  }

  // `known` is a dependency so that another change restarts the six seconds.
  useEffect(() => {
    if (!isVisible) return;
    const timer = setTimeout(() => setVisible(false), 6000);
    return () => clearTimeout(timer);
  }, [isVisible, known]);

  if (!isVisible) return null;
  return (
    <Button
      kind="quiet"
      icon="refresh"
      label={t('learning.outline_updated')}
      onPress={() => setVisible(false)}
    />
  );
}
