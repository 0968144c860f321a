/*
 * Draws the rows of the homework board: papers still pending, papers graded or missed, and shared
 * resources. Each row derives its wording and destination from its item, for missed papers also
 * from the kept ones, and then acts as one button. GradedRow and ResourceRow share the frame of
 * Row, while PendingRow stacks its lines in a Pressable of its own. The time comes in as now, so
 * the rows run no clock.
 */
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import {
  boardDeadlineChip,
  paperMetaLine,
  RESOURCE_DOT,
  resourceHref,
  subjectDotColor,
  type DeadlineChip,
} from '@/lib/homework/board';
import { useKeptPapers } from '@/lib/homework/kept';
import type { StudentResource, StudentTaskRow } from '@/lib/homework/tasks';
import { dateText, readTime } from '@/lib/time';

/**
 * neutral and muted look the same on a Badge. as const keeps the values literal, so they fit its
 * tone type.
 */
const tones = { danger: 'bad', warning: 'warning', neutral: 'quiet', muted: 'quiet' } as const;

const Chip = ({ label, tone }: DeadlineChip) => <Badge label={label} tone={tones[tone]} />;

const Dot = ({ color }: { color: string }) => <View style={[styles.dot, { backgroundColor: color }]} />;

/** Looks like a button, but the whole row is one. */
function Action({ label, filled }: { label: string; filled?: boolean }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.action, { backgroundColor: filled ? colors.primary : colors.infoSoft }]}>
      <Text kind="note" strong color={filled ? 'white' : 'infoText'}>
        {label}
      </Text>
      <Icon name="chevronRight" size={14} color={filled ? '#FFF' : colors.infoText} />
    </View>
  );
}

/** A paper to answer, or one whose marks are still to come. */
export function PendingRow({ task, now }: { task: StudentTaskRow; now: number }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { id, status, subject, teacherDisplay, deadlineTs } = task;
  // A text means the paper is handed in, null that it is still to be answered. This one value then
  // decides the chip, the route, the line below the title and the label of the action.
  const state =
    status === 'grading'
      ? t('dom_hw.status_grading')
      : status === 'submitted'
        ? t('dom_hw.status_submitted')
        : null;
  // deadlineTs goes from seconds to milliseconds: 1700000000 becomes 1700000000000. A missing one
  // or a 0 is passed on as it is, not multiplied.
  const chip: DeadlineChip = state
    ? { label: state, tone: 'muted' }
    : boardDeadlineChip(t, deadlineTs && deadlineTs * 1000, now);
  // A paper being graded opens the result screen too, not just one that is submitted.
  const pathname = state ? '/(modal)/homework/result/[sid]' : '/(modal)/homework/take/[sid]';

  // The action is filled only when the deadline chip has the danger tone. A paper handed in has a
  // muted chip, so its action stays pale. The title falls back to a general one when it is empty.
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate({ pathname, params: { sid: id } })}
      style={styles.pending}
    >
      <View style={styles.line}>
        {subject ? <Dot color={subjectDotColor(subject)} /> : null}
        <Text numberOfLines={1} kind="note" color="textSecondary" style={styles.grow}>
          {[subject, teacherDisplay].filter(Boolean).join(' · ')}
        </Text>
        <View style={styles.chip}>
          <Chip {...chip} />
        </View>
      </View>
      <Text numberOfLines={2} strong>{`《${task.title || t('dom_hw.title')}》`}</Text>
      <View style={styles.line}>
        <Text kind="note" color="textSecondary" style={styles.grow}>
          {state ?? paperMetaLine(t, task)}
        </Text>
        <Action label={t(state ? 'dom_hw.row_view' : 'dom_hw.row_answer')} filled={chip.tone === 'danger'} />
      </View>
    </Pressable>
  );
}

/** A paper with its marks, or one that was missed. Answers that came too late can still be handed in. */
export function GradedRow({ task, now }: { task: StudentTaskRow; now: number }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { id, status, subject, title, scoreText, gradedTs } = task;
  const date = readTime(gradedTs);
  const isMissed = status === 'expired';
  // The hook has to stand before isMissed: the other way round, && would skip it for papers that
  // are not missed, and the order of hooks would change between renders. A paper counts as unsent
  // when it is expired and its id is among the kept ones.
  const isUnsent = useKeptPapers().includes(id) && isMissed;
  // Without a readable date this is empty too, and the filter below leaves the graded label alone,
  // with no dot after it.
  const day = date && dateText(t, 'dom_hw.date_md', date, now);
  const state = isMissed
    ? t(isUnsent ? 'dom_hw.status_unsent' : 'dom_hw.status_expired')
    : [t('dom_hw.graded_label'), day].filter(Boolean).join(' · ');

  // Built once, because both the plain row and the pressable one below begin with it.
  const texts = (
    <View style={styles.grow}>
      <View style={styles.line}>
        {subject ? <Dot color={subjectDotColor(subject)} /> : null}
        <Text numberOfLines={2} strong style={styles.grow}>{`《${title || t('dom_hw.title')}》`}</Text>
      </View>
      <Text kind="note" color="textSecondary">
        {state}
      </Text>
    </View>
  );
  // Expired with nothing kept leaves nothing to open, so this is a plain View with a chip, not a
  // disabled button.
  if (isMissed && !isUnsent) {
    return (
      <View style={styles.row}>
        {texts}
        <Chip label={t('dom_hw.status_expired')} tone="muted" />
      </View>
    );
  }
  // An unsent paper goes back to the answering screen, where it can be handed in; the rest open
  // their result. The label and fill of the action below follow the same test.
  const pathname = isUnsent ? '/(modal)/homework/take/[sid]' : '/(modal)/homework/result/[sid]';
  return (
    <Row onPress={() => router.navigate({ pathname, params: { sid: id } })}>
      {texts}
      {scoreText && (
        <Text size={18} strong color="primary">
          {scoreText}
        </Text>
      )}
      <Action label={t(isUnsent ? 'dom_hw.take_submit' : 'dom_hw.row_view')} filled={isUnsent} />
    </Row>
  );
}

/** Something to learn with that a teacher shared. */
export function ResourceRow({ resource }: { resource: StudentResource }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { kind, teacherDisplay } = resource;
  // May be empty. The row then still shows, but Row gets no handler and turns it off.
  const href = resourceHref(resource);
  // The translation with the teacher's name gets both parts as params; without a teacher they are
  // joined by a dot here. kind also picks the dot's color and the action's label, so a new kind
  // needs a color and two texts.
  const name = { kind: t(`dom_hw.res_kind_${kind}`), title: resource.title || t('dom_hw.resource_fallback') };
  return (
    <Row onPress={href ? () => router.navigate(href) : undefined}>
      <Dot color={RESOURCE_DOT[kind]} />
      <Text numberOfLines={1} style={styles.grow}>
        {teacherDisplay
          ? t('dom_hw.resource_row', { ...name, teacher: teacherDisplay })
          : `${name.kind} · ${name.title}`}
      </Text>
      <Action label={t(`dom_hw.res_go_${kind}`)} />
    </Row>
  );
}

/**
 * Leaving out onPress is how a caller disables the row: it then takes no press and fades to half.
 */
function Row({ onPress, children }: { onPress?: () => void; children: ReactNode }) {
  return (
    <Pressable
      role="button"
      disabled={!onPress}
      onPress={onPress}
      style={[styles.row, !onPress && styles.disabled]}
    >
      {children}
    </Pressable>
  );
}

/**
 * grow gives the text the width left over, so chips and actions keep to the end of the line. The
 * chip may take at most 60% of it, which leaves room for the subject and teacher.
 */
const styles = StyleSheet.create({
  pending: { gap: spacing.sm, padding: spacing.base },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.md,
  },
  disabled: { opacity: 0.5 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  chip: { maxWidth: '60%' },
  dot: { width: 8, height: 8, borderRadius: 4 },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingVertical: 6,
    borderRadius: borderRadius.full,
  },
});
