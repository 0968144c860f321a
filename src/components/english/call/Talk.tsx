/*
 * Draws a call as chat bubbles from the finished lines and the reply still being spoken. Talk
 * picks between a headset sign, when there is nothing to read, and a scrolling list. In the list a
 * Bubble draws a finished line and Reply draws the growing text, with a Wave beneath it. Nothing
 * is stored here: a change in the call prop redraws the list, and its new height triggers the
 * scroll.
 */
import { useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Call, Line } from '@/lib/english/call';

import { Wave } from './Wave';

interface TalkProps {
  call: Call;
  /**
   * Whether bubbles may carry the badge for a finished task.
   */
  hasTasks: boolean;
}

/** Both sides of a call in writing, the newest words in sight. */
export function Talk({ call: { lines, reply }, hasTasks }: TalkProps) {
  const { colors } = useTheme();
  const scroll = useRef<ScrollView>(null);
  // A reply of nothing but spaces counts as empty, here and below, so no blank bubble appears
  // before its first word.
  if (lines.length === 0 && !reply.trim()) {
    return (
      <View style={styles.nothing}>
        <View style={[styles.sign, { backgroundColor: colors.infoSoft }]}>
          <Icon name="headset" size={44} color={colors.primary} />
        </View>
      </View>
    );
  }
  // Scrolling hangs on the content's size rather than on the number of lines, so it also follows a
  // reply that grows within its bubble.
  return (
    <ScrollView
      ref={scroll}
      onContentSizeChange={() => scroll.current?.scrollToEnd({ animated: true })}
      contentContainerStyle={styles.talk}
    >
      {lines.map((line) => (
        <Bubble key={line.id} line={line} showsTag={hasTasks} />
      ))}
      {reply.trim() ? <Reply text={reply.trim()} /> : null}
    </ScrollView>
  );
}

/**
 * The tag is a task's index from 0, so it is compared with undefined: a plain truth test would
 * drop the badge of the first task. Tag 0 reads as task 1.
 */
function Bubble({ line: { role, text, tag }, showsTag }: { line: Line; showsTag: boolean }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The learner's lines stand on the right in the primary colour; any other role stands on the
  // left.
  const isOwn = role === 'user';
  return (
    <View style={[styles.line, isOwn && styles.own]}>
      {showsTag && tag !== undefined && (
        <Badge icon="check" label={t('english.call.task_done_tag', { n: tag + 1 })} tone="good" />
      )}
      <View
        style={[
          styles.bubble,
          { backgroundColor: colors.surface, borderColor: colors.borderStrong },
          isOwn && { backgroundColor: colors.primary, borderColor: colors.primary },
        ]}
      >
        <Text color={isOwn ? 'white' : 'text'}>{text}</Text>
      </View>
    </View>
  );
}

function Reply({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <View style={[styles.bubble, { backgroundColor: colors.surface, borderColor: colors.primaryLight }]}>
        <Text>{text}</Text>
        <Wave color={colors.primary} />
      </View>
    </View>
  );
}

/**
 * The talk's flexGrow with flex-end keeps a short talk at the bottom of the screen, while a long
 * one scrolls.
 */
const styles = StyleSheet.create({
  nothing: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  sign: {
    width: 96,
    height: 96,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  talk: { flexGrow: 1, ...readableWidth, justifyContent: 'flex-end', gap: spacing.md, padding: spacing.base },
  line: { maxWidth: '85%', alignSelf: 'flex-start', alignItems: 'flex-start', gap: spacing.xs },
  own: { alignSelf: 'flex-end', alignItems: 'flex-end' },
  bubble: {
    gap: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: borderRadius.base,
  },
});
