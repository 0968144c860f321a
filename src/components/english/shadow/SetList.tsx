import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import type { Loading } from '@/components/frame/Loaded';
import { Screen } from '@/components/frame/Screen';
import { EmptyView } from '@/components/ui/EmptyView';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { bandLabel, BANDS, setLabel, shelfLabel, SHELVES, type Band } from '@/lib/english/shadow';
import type { ShadowResumePoint } from '@/lib/english/shadowPlace';
import type { SceneCard } from '@/lib/english/speakingClient';

interface SetListProps {
  sets: Loading<SceneCard[]>;
  shelf: string;
  band: Band;
  resume: ShadowResumePoint | null;
  onChoose: (shelf: string, band: Band) => void;
  onStart: (set: number, sentence: number) => void;
}

/** Sets to read along, from easy to hard, and the place to go on at. */
export function SetList({ sets, shelf, band, resume, onChoose, onStart }: SetListProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const reached = sets.data?.findIndex(({ scene_id }) => scene_id === resume?.scene_id) ?? -1;
  const current = resume?.band === band ? sets.data?.[reached] : undefined;
  return (
    <Screen title={t('english.speaking.shadow')}>
      <List
        query={sets}
        items={sets.data}
        keyOf={({ id }) => id}
        loadingText={t('common.loading')}
        header={
          <>
            <ChoiceChips
              label={t('english.speaking.sec_level')}
              choices={SHELVES.map((value) => ({ value, label: shelfLabel(t, value) }))}
              chosen={SHELVES.find((each) => each === shelf) ?? null}
              onChoose={(next) => onChoose(next, band)}
            />
            <ViewSwitch
              views={BANDS.map((value) => ({ value, label: bandLabel(t, value) }))}
              current={band}
              onChange={(next) => onChoose(shelf, next)}
            />
            {current && resume && (
              <ResumeCard set={current} sentence={resume.i} onPress={() => onStart(reached, resume.i)} />
            )}
          </>
        }
        footer={<ProfileEntry />}
        empty={<EmptyView icon="volume" message={t('english.shadow.empty')} />}
        renderItem={(set, index) => (
          <ListCard
            title={setLabel(set, bandLabel(t, band))}
            subtitle={set.sentences[0]?.en}
            leading={
              index < reached ? (
                <Icon name="check" color={colors.successText} />
              ) : (
                <Text strong color="primary">
                  {String(index + 1).padStart(2, '0')}
                </Text>
              )
            }
            right={
              <View style={styles.row}>
                <Text kind="note" color="textSecondary">
                  {t('english.shadow.sent_count', { n: set.sentences.length })}
                </Text>
                <Icon name="chevronRight" size={18} color={colors.textMuted} />
              </View>
            }
            onPress={() => onStart(index, 0)}
          />
        )}
      />
    </Screen>
  );
}

interface ResumeCardProps {
  set: SceneCard;
  sentence: number;
  onPress: () => void;
}

function ResumeCard({ set: { sentences }, sentence, onPress }: ResumeCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const n = sentences.length;
  const index = Math.max(0, Math.min(sentence, n - 1));
  return (
    <Pressable role="button" onPress={onPress} style={[styles.resume, { backgroundColor: colors.primary }]}>
      <View style={styles.grow}>
        <Text kind="note" color="white">
          {`${t('english.shadow.resume_tag')} · ${t('english.shadow.resume_sub', { i: index + 1, n })}`}
        </Text>
        <Text strong color="white" numberOfLines={1}>
          {sentences[index]?.en}
        </Text>
      </View>
      <Text strong color="white">
        {t('english.shadow.resume_go')}
      </Text>
      <Icon name="chevronRight" size={18} color="#FFF" />
    </Pressable>
  );
}

function ProfileEntry() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <View style={styles.footer}>
      <ListCard
        title={t('english.shadow.profile_entry')}
        subtitle={t('english.shadow.profile_entry_sub')}
        leading={<Icon name="target" color={colors.primary} />}
        right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
        onPress={() => router.navigate('/english/shadow-profile')}
      />
      <Text kind="note" color="textSecondary" centered>
        {t('english.shadow.ladder_note')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  grow: { flex: 1 },
  resume: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.base,
    borderRadius: borderRadius.base,
  },
  footer: { gap: spacing.md, marginTop: spacing.sm },
});
