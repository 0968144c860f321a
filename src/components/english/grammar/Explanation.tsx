/*
 * Lays out the explanation of a grammar point as one card, from the intro and formula through
 * rules and common errors to examples. Each part checks for itself whether it has content, so a
 * sparse explanation leaves no empty headings. Rules and errors share one list layout and differ
 * in icon and colour.
 */
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { GrammarPoint } from '@/lib/english/grammarClient';
import { hasChinese } from '@/lib/text';

/** What a grammar point means. Parts that it doesn't have are left out. */
export function Explanation({ explanation }: Pick<GrammarPoint, 'explanation'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // An empty intro or formula is left out like a missing one. The three lists must be arrays,
  // since their length or map is read without a check.
  const { intro, formula, rules, common_errors, examples } = explanation;
  // The headings test for length greater than 0, because a bare length of 0 would itself be
  // rendered. Rules have no heading, so an empty list simply draws nothing. Examples are slanted
  // unless they contain Chinese.
  return (
    <Card title={t('english.grammar.explain')}>
      {intro ? <Text>{intro}</Text> : null}
      {formula ? (
        <View style={[styles.formula, { backgroundColor: colors.infoSoft }]}>
          <Text color="primary" style={styles.bold}>
            {formula}
          </Text>
        </View>
      ) : null}
      <Points icon="check" color={colors.successText} texts={rules} />
      {common_errors.length > 0 && <Text strong>{t('english.grammar.common_errors')}</Text>}
      <Points icon="alertTriangle" color={colors.warningText} texts={common_errors} />
      {examples.length > 0 && <Text strong>{t('english.grammar.examples')}</Text>}
      {examples.map((example, index) => (
        <Text key={index} color="textSecondary" style={!hasChinese(example) && styles.slanted}>
          {example}
        </Text>
      ))}
    </Card>
  );
}

/**
 * Returns bare rows without a wrapper, so they become direct children of the card. The index can
 * serve as key because the rows hold no state.
 */
function Points({ icon, color, texts }: { icon: IconName; color: string; texts: string[] }) {
  return texts.map((text, index) => (
    <View key={index} style={styles.point}>
      <Icon name={icon} size={18} color={color} style={styles.icon} />
      <Text style={styles.grow}>{text}</Text>
    </View>
  ));
}

const styles = StyleSheet.create({
  formula: { padding: spacing.md, borderRadius: borderRadius.md },
  bold: { fontWeight: fontWeight.bold },
  point: { flexDirection: 'row', gap: spacing.sm },
  icon: { marginTop: 2 },
  grow: { flex: 1 },
  slanted: { fontStyle: 'italic' },
});
