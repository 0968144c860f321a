import { StyleSheet, View } from 'react-native';

import { CheckMark } from '@/components/ui/fields/Checkbox';
import { Badge } from '@/components/ui/figures/Badge';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';

interface ItemRowProps {
  title: string;
  detail: string;
  /** How far it is, where that is worth a word. */
  state?: string;
  /** Only what is finished can be given out. */
  isReady: boolean;
  isChosen: boolean;
  onToggle: () => void;
}

/** A paper or a resource to choose. */
export function ItemRow({ title, detail, state, isReady, isChosen, onToggle }: ItemRowProps) {
  const { colors } = useTheme();
  const look = isReady
    ? { color: colors.successText, background: colors.successSoft }
    : { color: colors.warningText, background: colors.warningSoft };
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChosen}
      aria-label={[title, state].filter(Boolean).join(', ')}
      disabled={!isReady}
      onPress={onToggle}
      style={[styles.card, { backgroundColor: colors.surface }, !isReady && styles.unfinished]}
    >
      <CheckMark checked={isChosen} />
      <View style={styles.texts}>
        <Text numberOfLines={1} strong>
          {title}
        </Text>
        {detail ? (
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {detail}
          </Text>
        ) : null}
      </View>
      {state && <Badge label={state} {...look} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  unfinished: { opacity: 0.55 },
  texts: { flex: 1, gap: 2 },
});
