/*
 * Lists the settings pages as links to appearance and about, and holds no state of its own.
 */
import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { MenuSection } from '@/components/ui/Menu';
import { useTranslation } from '@/i18n';

export default function SettingsScreen() {
  const { t } = useTranslation();
  // The first subtitle is put together from the labels of the two settings behind it, so it
  // follows the language without a text of its own.
  return (
    <ScrollScreen title={t('common.settings')}>
      <MenuSection>
        <MenuLink
          icon="color-palette-outline"
          label={t('settings.appearance')}
          subtitle={`${t('settings.theme')} & ${t('settings.language')}`}
          href="/settings/appearance"
        />
        <MenuLink
          icon="information-circle-outline"
          label={t('dom_tabs.about_app')}
          subtitle={t('dom_tabs.about_subtitle')}
          href="/settings/about"
        />
      </MenuSection>
    </ScrollScreen>
  );
}
