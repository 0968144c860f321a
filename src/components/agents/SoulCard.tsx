/*
 * Shows one personality as a card: its name, its id and the beginning of its text, above a row of
 * actions. The upper part opens it; the buttons lie outside that part, so pressing one does not
 * open it as well. What is offered depends on the template and on whether the caller passes onUse.
 */
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Badge } from '@/components/ui/figures/Badge';
import { Pressable } from '@/components/ui/Pressable';
import { Span, Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { SoulTemplate } from '@/lib/agents';
import { cut } from '@/lib/text';

interface SoulCardProps {
  soul: SoulTemplate;
  /**
   * Only adds the badge; the button to use it stays where onUse is given.
   */
  isInUse: boolean;
  onOpen: () => void;
  onEdit: () => void;
  onDelete: () => void;
  /** Gives it to an agent; missing where there is none to give it to. */
  onUse?: () => void;
  /**
   * Shows on the use button alone, so it has no effect without onUse.
   */
  isApplying: boolean;
}

/** A personality, with what can be done with it. */
export function SoulCard({ soul, isInUse, onOpen, onEdit, onDelete, onUse, isApplying }: SoulCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const preview = previewOf(soul);
  // System templates can be neither edited nor deleted. For them the row of actions appears only
  // with onUse; otherwise it is left out, together with its margin.
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <Pressable role="button" onPress={onOpen} style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={1} strong style={styles.name}>
            {soul.name || soul.id}
            {soul.is_system && <Span color="primary">{` · ${t('agents.system')}`}</Span>}
          </Text>
          {isInUse && (
            <Badge
              icon="check"
              label={t('agents.in_use')}
              tone={{ color: '#FFF', background: colors.successText }}
            />
          )}
        </View>
        <Text numberOfLines={1} kind="caption" color="textSecondary">
          {soul.id}
        </Text>
        {preview ? (
          <Text numberOfLines={3} kind="note">
            {preview}
          </Text>
        ) : null}
      </Pressable>
      {(!soul.is_system || onUse) && (
        <View style={styles.actions}>
          {!soul.is_system && (
            <>
              <Button kind="link" destructive label={t('common.delete')} onPress={onDelete} />
              <Button kind="link" label={t('common.edit')} onPress={onEdit} />
            </>
          )}
          {onUse && (
            <Button
              kind="outlined"
              label={t('agents.use')}
              busy={isApplying}
              onPress={onUse}
              style={styles.use}
            />
          )}
        </View>
      )}
    </View>
  );
}

/** How a personality begins, without its name and the marks of headings. */
export function previewOf({ name, content }: SoulTemplate): string {
  // The m flag lets ^ match at every line, so headings further down lose their marks too.
  const text = content.replace(/^#+\s*/gm, '').trim();
  // Cut only where the first line is exactly the name, since the card shows that already. For the
  // name Newton, "# Newton", a blank line and "You teach" become "You teach"; a first line "Newton
  // the tutor" stays whole.
  const rest = text.split('\n')[0]?.trim() === name ? text.slice(text.indexOf(name) + name.length) : text;
  // Blank lines are closed up because the card has room for only three lines.
  return cut(rest.trim().replace(/\n{2,}/g, '\n'), 200);
}

const styles = StyleSheet.create({
  card: { padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  texts: { gap: spacing.xs },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.xs, marginTop: spacing.sm },
  use: { minWidth: 88 },
});
