import { StyleSheet, View } from 'react-native';

import { CountBadge } from '@/components/ui/figures/CountBadge';
import { ListCard } from '@/components/ui/ListCard';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { spacing, toneColors } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import {
  followupAvatarLevel,
  followupChips,
  type FollowupRow,
  type KpWeakView,
} from '@/lib/teacher/board/classBoard';
import { initial } from '@/lib/text';

import { LevelBadge, levelTones } from './LevelBadge';

interface FollowupsProps {
  /** As the server counts them. */
  count: number;
  rows: readonly FollowupRow[];
  worstPoints: KpWeakView['top1ByUser'];
  onOpen: (student: FollowupRow) => void;
}

/** The students to talk to, and why. */
export function Followups({ count, rows, worstPoints, onOpen }: FollowupsProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} size={16} strong>
          {t('teacher.kb_sec_followups')}
        </Text>
        <CountBadge count={count} />
      </View>
      {rows.length === 0 && <ListCard title={t('teacher.kb_fu_empty')} />}
      <Rows items={rows}>
        {(student) => (
          <ListCard
            key={student.userId}
            avatar={initial(student.displayName)}
            avatarColors={toneColors[levelTones[followupAvatarLevel(student)]]}
            title={student.displayName}
            onPress={() => onOpen(student)}
          >
            <View style={styles.chips}>
              {followupChips(student, worstPoints.get(student.userId)).map(
                ({ key, params, level }, index) => (
                  <LevelBadge key={index} label={t(key, params)} level={level} />
                ),
              )}
            </View>
          </ListCard>
        )}
      </Rows>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.xs },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, marginTop: spacing.xs },
});
