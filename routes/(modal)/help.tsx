import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Footer } from '@/components/frame/Footer';
import { Loaded } from '@/components/frame/Loaded';
import { Screen } from '@/components/frame/Screen';
import { DocumentPage } from '@/components/page/DocumentPage';
import { Button } from '@/components/ui/Button';
import { EmptyView } from '@/components/ui/EmptyView';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useUserGuide } from '@/lib/compliance';
import { markdownToHtml } from '@/lib/markup';

export default function HelpScreen() {
  const { t } = useTranslation();
  const guide = useUserGuide();
  const title = guide.data?.title || t('dom_tabs.user_guide');

  return (
    <Screen title={title}>
      <Loaded query={guide} failure={t('common.load_failed')}>
        {({ content, updated_at }) => (
          <>
            {content ? (
              <DocumentPage title={title} html={markdownToHtml(content)} updatedAt={updated_at} />
            ) : (
              <EmptyView message={t('dom_biz.help_empty')} />
            )}
            <MoreHelp />
          </>
        )}
      </Loaded>
    </Screen>
  );
}

/** Where to turn with what the guide doesn't answer. */
function MoreHelp() {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <Footer>
      <Text role="heading" aria-level={2} size={16} strong>
        {t('dom_biz.help_need')}
      </Text>
      <View style={styles.buttons}>
        <Button
          kind="outlined"
          icon="chatbubble-ellipses-outline"
          label={t('dom_tabs.feedback')}
          onPress={() => router.navigate('/(modal)/feedback')}
          style={styles.button}
        />
        <Button
          kind="outlined"
          destructive
          icon="megaphone-outline"
          label={t('auth.complaint_report')}
          onPress={() => router.navigate('/(modal)/report')}
          style={styles.button}
        />
      </View>
    </Footer>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  button: { flexBasis: '45%', flexGrow: 1 },
});
