/*
 * Shows a switch that publishes a base or takes it back, with the outcome of the last change below
 * it. The position of the switch comes from the `base` prop and not from local state, so it moves
 * when the parent passes a changed base.
 */
import { MenuSection, MenuSwitch } from '@/components/ui/Menu';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { KnowledgeBase } from '@/lib/knowledge/client';
import { usePublishBase } from '@/lib/knowledge/queries';
import { cut } from '@/lib/text';

/** Lets the owner of a base publish it, and take it back. */
export function Publishing({ base: { name, is_public } }: { base: KnowledgeBase }) {
  const { t } = useTranslation();
  const publish = usePublishBase(name);

  // Publishing starts at once, while taking back asks first. If the question is declined, nothing
  // was sent and the switch stays on.
  function change(isPublic: boolean) {
    if (isPublic) return publish.mutate(true);
    void dialog.confirm({
      title: t('dom_kbmarket.public_title'),
      message: t('dom_kbmarket.public_takedown_confirm'),
      cancelText: t('dom_kbmarket.cancel'),
      confirmText: t('dom_kbmarket.public_off'),
      destructive: true,
      // `mutateAsync` gives the dialog a promise to wait for, which `mutate` would not.
      action: () => publish.mutateAsync(false),
    });
  }

  // Worked out on each render but shown only once a change has succeeded or failed. Error texts
  // are cut at 200 to keep the subtitle short.
  const outcome = publish.error ? cut(errorText(t, publish.error), 200) : t('dom_kbmarket.public_saved');
  return (
    <MenuSection title={t('dom_kbmarket.public_title')}>
      <MenuSwitch
        icon="globe"
        label={t('dom_kbmarket.public_switch_label')}
        subtitle={publish.isSuccess || publish.isError ? outcome : undefined}
        on={is_public}
        busy={publish.isPending}
        onChange={change}
      />
    </MenuSection>
  );
}
