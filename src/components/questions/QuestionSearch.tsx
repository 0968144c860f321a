import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Chip } from '@/components/ui/fields/Chip';
import { SearchField } from '@/components/ui/fields/SearchField';
import { readableWidth, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useSettled } from '@/lib/query';
import type { QuestionSort } from '@/lib/questions/bank';

interface QuestionSearchProps {
  /** Closed, it keeps its text, and the search stays in force. */
  isOpen: boolean;
  sort: QuestionSort;
  onSort: (sort: QuestionSort) => void;
  /** Hears of the text once it rests, so that the list has no part in the typing. */
  onSearch: (search: string) => void;
}

export function QuestionSearch({ isOpen, sort, onSort, onSearch }: QuestionSearchProps) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const search = useSettled(text.trim());
  const tell = useEffectEvent(onSearch);
  useEffect(() => tell(search), [search]);

  if (!isOpen) return null;
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <SearchField
          autoFocus
          value={text}
          onChange={setText}
          placeholder={t('questions.search_placeholder')}
        />
      </View>
      <Chip
        icon={sort === 'recent' ? 'arrowDown' : 'arrowUp'}
        label={t(`questions.sort_${sort}`)}
        onPress={() => onSort(sort === 'recent' ? 'oldest' : 'recent')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    ...readableWidth,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.base,
    paddingTop: spacing.sm,
  },
  field: { flex: 1 },
});
