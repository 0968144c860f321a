import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Chip } from '@/components/ui/fields/Chip';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Input } from '@/components/ui/fields/Input';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { plainifyStem } from '@/lib/markup';
import { useSettled } from '@/lib/query';
import { useQuestionEntries } from '@/lib/questions/queries';

interface QuestionBankPickerProps {
  visible: boolean;
  onClose: () => void;
  /** Gets the ids in the order in which they were chosen. */
  onApply: (ids: number[]) => void;
  initialSelected?: readonly (string | number)[];
}

const modes = {
  all: {},
  bookmarked: { bookmarked: true },
  wrong: { is_correct: false },
};
type Mode = keyof typeof modes;

/** Keeps its filter while it is closed. What is chosen begins anew with each opening. */
export function QuestionBankPicker({ visible, onClose, ...choice }: QuestionBankPickerProps) {
  const { t } = useTranslation();
  const [mode, setMode] = useState<Mode>('all');
  const [search, setSearch] = useState('');

  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('questions.picker_title')} scrollable={false}>
      <Input
        icon="search"
        value={search}
        onChangeText={setSearch}
        placeholder={t('questions.search_placeholder')}
        containerStyle={styles.search}
      />
      <View role="radiogroup" style={styles.modes}>
        {(Object.keys(modes) as Mode[]).map((name) => (
          <Chip
            key={name}
            label={t(`questions.${name}`)}
            selected={name === mode}
            onPress={() => setMode(name)}
          />
        ))}
      </View>
      <Choice mode={mode} search={search} onClose={onClose} {...choice} />
    </BottomSheet>
  );
}

interface ChoiceProps extends Omit<QuestionBankPickerProps, 'visible'> {
  mode: Mode;
  search: string;
}

function Choice({ mode, search, onClose, onApply, initialSelected = [] }: ChoiceProps) {
  const { t } = useTranslation();
  const [selected, setSelected] = useState(() => initialSelected.map(Number).filter(Number.isFinite));
  const settledSearch = useSettled(search.trim());
  const { data, error, refetch } = useQuestionEntries({ ...modes[mode], search: settledSearch, limit: 60 });

  const toggle = (id: number) =>
    setSelected(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id]);

  function apply() {
    onApply(selected);
    onClose();
  }

  return (
    <>
      <FlatList
        style={styles.list}
        data={data?.items ?? []}
        extraData={selected}
        keyExtractor={({ id }) => String(id)}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item: { id, question, session_title } }) => (
          <ChoiceRow
            label={plainifyStem(question)}
            detail={session_title}
            checked={selected.includes(id)}
            onPress={() => toggle(id)}
          >
            <MathContent content={question} fontSize={13} />
          </ChoiceRow>
        )}
        ListEmptyComponent={
          error ? (
            <ListNotice text={errorText(t, error)} onRetry={() => void refetch()} />
          ) : (
            <ListNotice text={data && t('questions.no_entries')} />
          )
        }
      />
      <View style={styles.footer}>
        <Text kind="note" color="textSecondary" style={styles.count}>
          {t('questions.selected_count', { n: selected.length })}
        </Text>
        <Button label={t('questions.apply')} onPress={apply} style={styles.apply} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  search: { marginBottom: spacing.xs },
  modes: { flexDirection: 'row', gap: spacing.sm, marginBottom: spacing.xs },
  list: { height: 320, flexGrow: 0, flexShrink: 1 },
  footer: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginTop: spacing.sm },
  count: { flex: 1 },
  apply: { paddingHorizontal: spacing.xl },
});
