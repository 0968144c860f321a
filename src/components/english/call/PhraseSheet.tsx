/*
 * Lists phrases in a bottom sheet, first those for the current task, if there are any, then a
 * fixed set for getting out of trouble. Tapping a row has `usePhrase` speak it, and the phrase it
 * reports as `spoken` decides which row's icon beats.
 */
import { StyleSheet, View } from 'react-native';

import { SpeakerIcon } from '@/components/english/SpeakerIcon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';

import { usePhrase } from './usePhrase';

/**
 * The English text is spoken and also identifies the row, so it must be unique within this list.
 */
const rescue = [
  { en: 'How do I say “...” ?', zh: '我想说……怎么表达？' },
  { en: 'Can you say that more slowly?', zh: '请说慢一点。' },
  { en: 'What does “...” mean?', zh: '这个词什么意思？' },
];

interface PhraseSheetProps {
  /** What helps with the task of the moment. */
  triggers: readonly string[];
  /**
   * Handed on to `usePhrase`, and not called here.
   */
  hush: (on: boolean) => void;
  onClose: () => void;
}

/** Phrases for someone who doesn't know what to say. */
export function PhraseSheet({ triggers, hush, onClose }: PhraseSheetProps) {
  const { t } = useTranslation();
  // `isMissing` replaces the hint at the top with a warning, and gives it the role `alert` so that
  // it is read out.
  const { speak, spoken, isMissing } = usePhrase(hush);

  // Builds the rows of both groups. Rows are told apart by their text alone, so a phrase that
  // stands in both groups would beat in both places while it is spoken. The keys don't clash in
  // that case, as each group is an array of its own.
  const row = ({ en, zh }: { en: string; zh?: string }) => (
    <FrameRow key={en} en={en} zh={zh} isSpoken={en === spoken} onPress={() => void speak(en)} />
  );
  return (
    <BottomSheet visible title={t('english.call.frames_title')} onClose={onClose}>
      <Text
        role={isMissing ? 'alert' : undefined}
        kind="note"
        color={isMissing ? 'warningText' : 'textSecondary'}
      >
        {isMissing ? t('english.learn.audio_unavailable') : t('english.call.frames_hint')}
      </Text>
      {triggers.length > 0 && (
        <>
          <Group title={t('english.call.grp_triggers')} />
          {triggers.map((en) => row({ en }))}
        </>
      )}
      <Group title={t('english.call.grp_rescue')} />
      {rescue.map(row)}
    </BottomSheet>
  );
}

const Group = ({ title }: { title: string }) => (
  <Text role="heading" kind="note" strong style={styles.group}>
    {title}
  </Text>
);

interface FrameRowProps {
  en: string;
  /**
   * Task phrases come without it, and their rows then show a single line.
   */
  zh?: string;
  isSpoken: boolean;
  onPress: () => void;
}

/**
 * The whole row is the button. The speaker is only a sign inside it and takes no taps of its own.
 */
function FrameRow({ en, zh, isSpoken, onPress }: FrameRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable role="button" onPress={onPress} style={[styles.row, { borderColor: colors.borderStrong }]}>
      <View style={[styles.speaker, { backgroundColor: colors.infoSoft }]}>
        <SpeakerIcon size={18} color={colors.primary} active={isSpoken} />
      </View>
      <View style={styles.texts}>
        <Text>{en}</Text>
        {zh && (
          <Text kind="note" color="textSecondary">
            {zh}
          </Text>
        )}
      </View>
    </Pressable>
  );
}

/**
 * The minimum height keeps rows of one line easy to hit, while a longer phrase can still wrap and
 * stretch its row.
 */
const styles = StyleSheet.create({
  group: { marginTop: spacing.base, marginBottom: spacing.xs },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  speaker: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  texts: { flex: 1 },
});
