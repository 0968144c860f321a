import { lazy, Suspense, type ComponentType } from 'react';

import { useVersionCheck } from '@/lib/update';

import type { UpdateCardProps } from './UpdateCard';

/** Most starts offer nothing. Where the card's code doesn't arrive, the next start offers the update again. */
const UpdateCard = lazy<ComponentType<UpdateCardProps>>(() =>
  import('./UpdateCard').catch(() => ({ default: () => null })),
);

/** Offers a newer version of the app, over whatever is open. The check runs each time this mounts. */
export function UpdateDialog() {
  const { updateInfo, downloading, downloadProgress, handleUpdate, dismiss } = useVersionCheck();
  if (!updateInfo) return null;
  return (
    <Suspense fallback={null}>
      <UpdateCard
        info={updateInfo}
        downloading={downloading}
        downloadProgress={downloadProgress}
        onUpdate={() => void handleUpdate()}
        onCancel={dismiss}
      />
    </Suspense>
  );
}
