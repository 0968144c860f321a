import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useYouthConfig, youthLocked, type YouthSettings } from '@/lib/youth';

/** Says whether youth mode is on, and what that means or would mean. */
export function StatusCard({ settings }: { settings: YouthSettings }) {
  if (settings.enforced) return <Enforced settings={settings} />;
  return youthLocked(settings) ? <On settings={settings} /> : <Off settings={settings} />;
}

const limitsOf = ({ daily_minutes, curfew }: YouthSettings) => ({ minutes: daily_minutes, ...curfew });

function Enforced({ settings }: { settings: YouthSettings }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <Card style={{ backgroundColor: colors.warningSoft }}>
      <View style={styles.row}>
        <Icon name="shield-checkmark" size={22} color={colors.warningText} />
        <Text role="heading" size={16} strong color="warningText" style={styles.title}>
          {t('dom_safety.youth.enforced_title')}
        </Text>
      </View>
      <Text kind="note">{t('dom_safety.youth.enforced_body', limitsOf(settings))}</Text>
      <Button
        label={t('dom_safety.youth.go_realname')}
        onPress={() => router.navigate('/(modal)/realname')}
      />
    </Card>
  );
}

function On({ settings }: { settings: YouthSettings }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Card>
      <View style={styles.row}>
        <View style={[styles.dot, { backgroundColor: colors.success }]} />
        <Text role="heading" size={16} strong style={styles.title}>
          {t('dom_safety.youth.on_title')}
        </Text>
      </View>
      <Text kind="note" color="textSecondary">
        {t('dom_safety.youth.on_body', limitsOf(settings))}
      </Text>
    </Card>
  );
}

function Off({ settings }: { settings: YouthSettings }) {
  const { t } = useTranslation();
  const { data: config } = useYouthConfig();
  const minutes = config?.daily_minutes ?? settings.daily_minutes;
  const { start, end } = config?.curfew ?? settings.curfew;
  const allowed = config?.allowed_capabilities.map((name) => t(`dom_safety.youth.cap_${name}`, name)) ?? [];

  return (
    <Card
      title={t('dom_safety.youth.enable_title')}
      hint={t('dom_safety.youth.enable_body', { minutes, start, end })}
    >
      {allowed.length > 0 && (
        <Text kind="note" color="textSecondary">
          {t('dom_safety.youth.allowed_line', { labels: allowed.join(t('dom_safety.youth.list_sep')) })}
        </Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  dot: { width: 10, height: 10, borderRadius: 5 },
  title: { flex: 1 },
});
