/*
 * Lays out six shortcuts as a wrapping grid, each cell opening its route. The entries are a fixed
 * list: two take their label, icon, color and params from CHAT_ENTRIES and open a new chat, the
 * others name their route directly. Sizes and gap come from useHomeMetrics, and the caller
 * supplies the number for the badge.
 */
import { useRouter, type Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { CountBadge } from '@/components/ui/figures/CountBadge';
import { Icon, type IconName } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import { CHAT_ENTRIES } from '@/lib/capabilities';

import { useHomeMetrics } from './useHomeMetrics';

interface Shortcut {
  /**
   * Also the React key of the cell, so no two shortcuts may share one.
   */
  label: TextKey;
  icon: IconName;
  color: string;
  href: Href;
  showsPending?: boolean;
}

/**
 * 'new' fills the [sessionId] part of the path. The given params are spread after it, so a
 * sessionId among them would take its place.
 */
const newChat = (params: Record<string, string>): Href => ({
  pathname: '/(workspace)/chat/[sessionId]',
  params: { sessionId: 'new', ...params },
});

const { photo_solve, photo_grade } = CHAT_ENTRIES;

/**
 * The order here is the order on the screen, from the start of the first row on.
 */
const shortcuts: Shortcut[] = [
  { label: 'english.title', icon: 'book-outline', color: '#3B82F6', href: '/english' },
  {
    label: photo_solve.title,
    icon: photo_solve.icon,
    color: photo_solve.color,
    href: newChat(photo_solve.params),
  },
  {
    label: photo_grade.title,
    icon: photo_grade.icon,
    color: photo_grade.color,
    href: newChat(photo_grade.params),
  },
  { label: 'lesson.title', icon: 'video', color: '#EC4899', href: '/lessons' },
  {
    label: 'dom_tabs.cell_ai_writing',
    icon: 'pencil-filled',
    color: '#0D9488',
    href: '/(workspace)/co-writer',
  },
  { label: 'space.title', icon: 'school', color: '#6366F1', href: '/space', showsPending: true },
];

export function Shortcuts({ pendingExams }: { pendingExams: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { cell, gap } = useHomeMetrics();
  const router = useRouter();

  // The top padding is a share of the cell's height: at a height of 100 the icon starts 17 below
  // the edge. The badge gets pendingExams as it is, zero included.
  return (
    <View style={[styles.grid, { gap }]}>
      {shortcuts.map(({ label, icon, color, href, showsPending }) => (
        <PressableScale
          key={label}
          onPress={() => router.navigate(href)}
          style={[
            styles.cell,
            {
              width: cell.width,
              minHeight: cell.height,
              // From the top, so that the icons of a row stay level where a label takes two lines.
              paddingTop: 0.17 * cell.height,
              backgroundColor: colors.surface,
            },
          ]}
        >
          <Icon name={icon} size={cell.icon} color={color} />
          <Text size={cell.label} centered style={styles.label}>
            {t(label)}
          </Text>
          {showsPending && <CountBadge count={pendingExams} style={styles.badge} />}
        </PressableScale>
      ))}
    </View>
  );
}

/**
 * flexGrow lets the cells of a row widen past cell.width until the row is full, so a last row with
 * fewer cells has wider ones. The badge is placed absolutely and takes no room, so the icon and
 * label stay where they are with or without it.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  cell: {
    flexGrow: 1,
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 3,
    paddingBottom: 8,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  label: { fontWeight: fontWeight.medium, letterSpacing: -0.2 },
  badge: { position: 'absolute', top: 6, right: 6 },
});
