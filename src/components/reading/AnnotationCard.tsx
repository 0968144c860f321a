import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Badge } from '@/components/ui/figures/Badge';
import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, shadows, spacing, useTheme, withAlpha } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReadingAnnotation } from '@/lib/reading/client';
import { swatchOf } from '@/pages/reader/look';

interface AnnotationCardProps {
  annotation: ReadingAnnotation;
  onJump: () => void;
  /** For one's own. */
  onDelete?: () => void;
}

export function AnnotationCard({ annotation, onJump, onDelete }: AnnotationCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { quote, note, color, author, locator } = annotation;
  const isAi = author === 'assistant';
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <View style={[styles.bar, { backgroundColor: isAi ? colors.primary : swatchOf(color) }]} />
      <View style={styles.body}>
        <Pressable role="button" onPress={onJump} style={styles.texts}>
          <MathContent content={quote} fontSize={fontSize.base} inset={48} isTyped canWait />
          {note ? (
            <Text kind="note" color="textSecondary">
              {note}
            </Text>
          ) : null}
          <View style={styles.badges}>
            {isAi && <Badge label="AI" tone={{ color: '#8E7BEF', background: withAlpha('#8E7BEF', '1F') }} />}
            <Text kind="caption" color="textSecondary">
              {t('reading.page_badge', { n: locator })}
            </Text>
          </View>
        </Pressable>
        {onDelete && (
          <IconButton
            icon="trash"
            label={t('dom_ws.delete_annotation')}
            onPress={onDelete}
            style={styles.delete}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', borderRadius: borderRadius.base, overflow: 'hidden', ...shadows.card },
  bar: { width: 5 },
  body: { flex: 1, flexDirection: 'row' },
  texts: { flex: 1, gap: spacing.xs, padding: spacing.md },
  badges: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.xs },
  delete: { justifyContent: 'flex-end', paddingBottom: 14 },
});
