import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import { boardErrorText } from '@/lib/teacher/board/classBoard';
import { summaryBadge, summaryText, type SummaryDigest, type SummaryView } from '@/lib/teacher/board/digest';
import type { useDigest } from '@/lib/teacher/board/queries';
import { useNow } from '@/lib/time';

import { LevelBadge } from './LevelBadge';

/** What an AI makes of a student's last days. */
export function DigestCard({ digest, writing }: ReturnType<typeof useDigest>) {
  const { t } = useTranslation();
  return (
    <Card title={t('teacher.kb_smry_title', { days: digest.data?.view.windowDays ?? 7 })}>
      <Loaded small query={digest} explain={(error) => boardErrorText(t, error)}>
        {({ view }) => <Summary view={view} />}
      </Loaded>
      <View style={styles.badges}>
        <LevelBadge label={t('teacher.kb_priv_visible')} level="done" />
        <LevelBadge label={t('teacher.kb_priv_closed')} level="err" />
      </View>
      <Text kind="caption" color="textSecondary">
        {t('teacher.kb_priv_note')}
      </Text>
      {writing.error && (
        <Text role="alert" kind="note" color="dangerText">
          {boardErrorText(t, writing.error, 'teacher.kb_smry_failed')}
        </Text>
      )}
      <Button
        kind="outlined"
        icon="refresh"
        label={t('teacher.kb_regenerate')}
        busy={writing.isPending}
        onPress={() => writing.mutate()}
      />
    </Card>
  );
}

const withoutDigest: Record<SummaryView['status'], TextKey> = {
  none: 'teacher.kb_smry_none_body',
  ok: 'teacher.kb_smry_none_body',
  empty: 'teacher.kb_smry_empty_body',
  ai_failed: 'teacher.kb_smry_failed_body',
};

function Summary({ view }: { view: SummaryView }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const now = useNow();
  const { status, digest, regenerating } = view;
  return (
    <>
      <View style={styles.badges}>
        {regenerating && <ActivityIndicator size="small" color={colors.primary} />}
        {regenerating ? (
          <Text kind="note" strong color="primary">
            {t('teacher.kb_smry_generating')}
          </Text>
        ) : (
          <LevelBadge label={summaryText(t, view, now)} level={summaryBadge(view).level} />
        )}
      </View>
      {digest ? (
        <Findings digest={digest} />
      ) : (
        <Text color={status === 'ai_failed' && !regenerating ? 'warningText' : 'textSecondary'}>
          {t(withoutDigest[regenerating ? 'none' : status])}
        </Text>
      )}
      {digest && regenerating && (
        <Text kind="note" color="textSecondary">
          {t('teacher.kb_smry_regen_note')}
        </Text>
      )}
    </>
  );
}

function Findings({ digest: { mastered, stuck, pace } }: { digest: SummaryDigest }) {
  const { t } = useTranslation();
  return (
    <View style={styles.findings}>
      {mastered.map((finding, index) => (
        <Text key={index}>· {finding}</Text>
      ))}
      {stuck.map((finding, index) => (
        <Text key={index} strong color="dangerText">
          · {finding}
        </Text>
      ))}
      {pace ? (
        <Text>
          · {t('teacher.kb_smry_pace_label')}: {pace}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  badges: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  findings: { gap: spacing.xs },
});
