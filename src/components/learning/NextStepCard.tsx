/*
 * Presents the suggested next step on a path: the knowledge point to turn to, a reason if one is
 * given, and a button to begin. The card decides nothing itself; the step comes in ready and the
 * press goes to `onStart`. While `busy` is set, the button shows it and the rest of the card stays
 * as it is.
 */
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ColorGround } from '@/components/ui/ColorGround';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { NextStep } from '@/lib/learning/client';

interface NextStepCardProps {
  nextStep: NextStep;
  busy?: boolean;
  onStart: () => void;
}

/** What to do next on a path, and why. */
export function NextStepCard({ nextStep, busy, onStart }: NextStepCardProps) {
  const { t } = useTranslation();
  // The action becomes part of the text key, and the reason supplies the values for that text. A
  // new action therefore needs its own `learning.next_reason_` entry in the translations. Without
  // a reason no line is drawn, whatever the action is.
  const { action, reason, knowledge_point_name } = nextStep;
  return (
    <ColorGround style={styles.card}>
      <View style={styles.label}>
        <Icon name="mapPin" size={14} color="#FFF" />
        <Text kind="note" color="white">
          {t('dom_comp.next_step_label')}
        </Text>
      </View>
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text numberOfLines={2} kind="heading" color="white">
            {knowledge_point_name}
          </Text>
          {reason ? (
            <Text numberOfLines={3} kind="note" color="white">
              {t(`learning.next_reason_${action}`, reason)}
            </Text>
          ) : null}
        </View>
        <Button
          kind="outlined"
          label={t('learning.section_continue')}
          busy={busy}
          onPress={onStart}
          style={styles.button}
        />
      </View>
    </ColorGround>
  );
}

/**
 * `texts` takes the room that is left, so a long name wraps instead of pushing the button out. The
 * zero border overrides the one of the outlined kind.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  label: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  button: { minWidth: 92, borderWidth: 0 },
});
