/*
 * Shows a checklist of three first tasks with progress ticks, a button for each open task and a
 * closing line when all are done. The done flags live outside, in obTasks; the card reads them,
 * asks for a check when the screen gains focus, and hands closing to dismissTasks. A row's button
 * leads away to its task, and coming back brings focus again, so the check runs anew and the row
 * can turn to done.
 */
import { useFocusEffect, useRouter, type Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import { allDone, checkTasks, dismissTasks, doneCount, obTasks, type Done } from '@/lib/onboarding';

interface Task {
  /**
   * Picks both the row's flag in the done value and its colors in TaskRow, so a new task needs an
   * entry in each.
   */
  id: keyof Done;
  icon: IconName;
  /**
   * This and the two below are translation keys, turned into text at render. That lets the list
   * stand outside the components and still follow the language.
   */
  title: TextKey;
  subtitle: TextKey;
  button: TextKey;
  href: Href;
}

const tasks: Task[] = [
  {
    id: 't1',
    icon: 'bot',
    title: 'home.ob_task1',
    subtitle: 'home.ob_task1_sub',
    button: 'home.ob_task1_btn',
    href: '/(workspace)/agents/create',
  },
  {
    id: 't2',
    icon: 'target',
    title: 'home.ob_task2',
    subtitle: 'home.ob_task2_sub',
    button: 'home.ob_task2_btn',
    href: '/assessment',
  },
  {
    id: 't3',
    icon: 'graduationCap',
    title: 'home.ob_task3',
    subtitle: 'home.ob_task3_sub',
    button: 'home.ob_task3_btn',
    href: '/(workspace)/learning/create',
  },
];

/** The first things to do, ticked off as they are really done. Gone once all are, or when closed. */
export function OnboardingTasks() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const done = obTasks.useValue();
  // The callback is a constant of the module because useFocusEffect runs again whenever it gets a
  // new function. One written inline would start a check on each render while the screen has
  // focus.
  useFocusEffect(checkOnFocus);

  // Without a value there is no card at all. The return has to stay below the hooks, which React
  // needs in the same order on each render.
  if (!done) return null;
  // The ticks show how many tasks are done, not which: they fill from the left while index <
  // count. With a count of 1 the first tick is filled, even if the task done was the third.
  const count = doneCount(done);
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <View style={styles.head}>
        <Icon name="sparkles" size={18} color={colors.warning} />
        <Text role="heading" numberOfLines={1} style={styles.heading}>
          {t('home.ob_title')}
        </Text>
        <View style={styles.ticks}>
          {tasks.map(({ id }, index) => (
            <View
              key={id}
              style={[styles.tick, { backgroundColor: index < count ? colors.primary : colors.borderStrong }]}
            />
          ))}
        </View>
        <Text kind="note" strong color="textSecondary">{`${count}/${tasks.length}`}</Text>
        <IconButton
          icon="x"
          label={t('common.close')}
          color="textMuted"
          onPress={dismissTasks}
          style={styles.close}
        />
      </View>
      {tasks.map((task) => (
        <TaskRow key={task.id} task={task} isDone={done[task.id]} />
      ))}
      {allDone(done) && (
        <View role="status" style={[styles.celebration, { backgroundColor: colors.successSoft }]}>
          <Icon name="sparkles" size={16} color={colors.successText} />
          <Text kind="note" strong color="successText">
            {t('home.ob_all_done')}
          </Text>
        </View>
      )}
    </View>
  );
}

/**
 * void drops whatever checkTasks returns. useFocusEffect takes a returned value for its cleanup
 * function, so a promise must not get through.
 */
const checkOnFocus = () => void checkTasks();

/**
 * An open task shows its own icon on its accent color and a button to its route. A done one shows
 * a check, muted texts and a label in the button's place, so it no longer leads anywhere.
 */
function TaskRow({ task, isDone }: { task: Task; isDone: boolean }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  // Built at render because two of the three sets come from the theme; the third is fixed and
  // looks the same in each theme. accent fills the badge of an open task, soft and ink color its
  // pill and the text on it.
  const look = {
    t1: { accent: colors.primary, soft: colors.infoSoft, ink: colors.infoText },
    t2: { accent: colors.warning, soft: colors.warningSoft, ink: colors.warningText },
    t3: { accent: '#0D9488', soft: 'rgba(13,148,136,0.10)', ink: '#0B7A6B' },
  }[task.id];

  // The press area is the target style, at least 44 high, so the pill inside can look smaller than
  // what the finger may hit.
  return (
    <View style={[styles.row, { borderTopColor: colors.borderStrong }]}>
      <View style={[styles.badge, { backgroundColor: isDone ? colors.successSoft : look.accent }]}>
        <Icon
          name={isDone ? 'checkCircle' : task.icon}
          size={18}
          color={isDone ? colors.successText : '#FFF'}
        />
      </View>
      <View style={styles.texts}>
        <Text size={14} strong color={isDone ? 'textMuted' : 'text'}>
          {t(task.title)}
        </Text>
        <Text size={12} color={isDone ? 'textMuted' : 'textSecondary'}>
          {t(task.subtitle)}
        </Text>
      </View>
      {isDone ? (
        <Text kind="note" strong color="successText">
          {t('home.ob_done')}
        </Text>
      ) : (
        <Pressable role="button" onPress={() => router.navigate(task.href)} style={styles.target}>
          <View style={[styles.pill, { backgroundColor: look.soft }]}>
            <Text kind="note" strong style={{ color: look.ink }}>
              {t(task.button)}
            </Text>
          </View>
        </Pressable>
      )}
    </View>
  );
}

/**
 * close has a right margin of -14 to cancel the card's side padding of 14, which brings the button
 * out to the card's edge. The badge of 34 around an icon of 18 leaves 8 on each side. flex on
 * heading and texts gives them the width left over, so the ticks and buttons stay at the end.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 14, borderRadius: borderRadius.lg, ...shadows.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 48 },
  heading: { flex: 1, fontWeight: fontWeight.bold },
  ticks: { flexDirection: 'row', gap: 3 },
  tick: { width: 14, height: 4, borderRadius: 2 },
  close: { marginRight: -14 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 58,
    paddingVertical: spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  badge: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: 11 },
  texts: { flex: 1, gap: 2 },
  target: { minHeight: 44, justifyContent: 'center' },
  pill: { paddingVertical: 7, paddingHorizontal: 14, borderRadius: borderRadius.full },
  celebration: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    marginBottom: 14,
    padding: 10,
    borderRadius: borderRadius.md,
  },
});
