import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { useWipeMemory } from '@/lib/memory/queries';

/** The way to what the AI remembers, and to erasing all of it. */
export default function MemoryManageScreen() {
  const { t } = useTranslation();
  const wipe = useWipeMemory();

  async function askToWipe() {
    let traces = 0;
    const word = t('dom_biz.wipe_confirm_word');
    const isWiped = await dialog.confirm({
      title: t('dom_biz.wipe_confirm_title'),
      message: t('dom_biz.wipe_confirm_msg'),
      confirmText: t('common.delete'),
      confirmWord: word,
      confirmHint: t('dom_biz.wipe_confirm_hint', { word }),
      destructive: true,
      action: async () => (traces = await wipe.mutateAsync()),
      explain: (error) => errorText(t, error, t('dom_biz.wipe_failed_title')),
    });
    if (!isWiped) return;
    await dialog.alert(t('dom_biz.wipe_done_msg', { count: traces }), {
      title: t('dom_biz.wipe_done_title'),
      buttonText: t('dom_biz.got_it'),
    });
  }

  return (
    <ScrollScreen title={t('profile.memory_manage')}>
      <Text color="textSecondary">{t('dom_biz.manage_hint')}</Text>
      <MenuSection>
        <MenuLink
          icon="refresh"
          label={t('dom_biz.row_update_label')}
          subtitle={t('dom_biz.row_update_desc')}
          href="/(modal)/memory"
        />
        <MenuRow
          icon="trash"
          label={t('dom_biz.row_delete_label')}
          subtitle={t('dom_biz.row_delete_desc')}
          destructive
          busy={wipe.isPending}
          onPress={() => void askToWipe()}
        />
      </MenuSection>
    </ScrollScreen>
  );
}
