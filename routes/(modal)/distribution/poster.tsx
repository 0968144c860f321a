import { useMutation } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { Image, StyleSheet } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { borderRadius } from '@/components/ui/theme';
import { Toast } from '@/components/ui/windows/Toast';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { usePoster } from '@/lib/partner/queries';
import { explainPermissionPurpose } from '@/lib/permission';
import { savePicture } from '@/platform/poster';

/** The picture by which a distributor invites others. */
export default function DistributionPosterScreen() {
  const { t } = useTranslation();
  return (
    <ScrollScreen title={t('distribution.poster_title')}>
      <Loaded query={usePoster()} message={t('distribution.loading')}>
        {(url) => (url ? <Poster url={url} /> : <EmptyState icon="image" text={t('common.no_data')} />)}
      </Loaded>
    </ScrollScreen>
  );
}

function Poster({ url }: { url: string }) {
  const { t } = useTranslation();
  const [toast, setToast] = useState<string>();
  const aspectRatio = useAspectRatio(url);
  const saving = useMutation({
    mutationFn: async () => {
      if (!(await explainPermissionPurpose('photo_write'))) return;
      if (await savePicture(url)) setToast(t('distribution.saved'));
    },
    onError: () => void dialog.alert(t('distribution.save_failed')),
  });
  return (
    <>
      <Image
        source={{ uri: url }}
        accessibilityLabel={t('distribution.poster_title')}
        resizeMode="contain"
        style={[styles.poster, { aspectRatio }]}
      />
      <Button label={t('distribution.save')} busy={saving.isPending} onPress={() => saving.mutate()} />
      <Toast text={toast} onClear={() => setToast(undefined)} />
    </>
  );
}

/** Upright, as posters are, until the picture tells its own. */
function useAspectRatio(url: string): number {
  const [ratio, setRatio] = useState(9 / 16);
  useEffect(() => {
    let isOpen = true;
    Image.getSize(
      url,
      (width, height) => isOpen && width > 0 && height > 0 && setRatio(width / height),
      () => undefined,
    );
    return () => {
      isOpen = false;
    };
  }, [url]);
  return ratio;
}

const styles = StyleSheet.create({ poster: { width: '100%', borderRadius: borderRadius.base } });
