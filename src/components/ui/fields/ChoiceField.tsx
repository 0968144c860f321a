import { useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { ActionSheet } from '@/components/ui/windows/ActionSheet';

import { OpeningField } from './OpeningField';

interface ChoiceFieldProps<Value extends string | number> {
  /** Stands above the field and its list. */
  title: string;
  /** Off to have the title above the list only, where the choice itself says what it is about. */
  titled?: boolean;
  /** `detail` stands at the end, such as how many there are. */
  choices: readonly { value: Value; label: string; detail?: string }[];
  /** One that is not among the choices shows as it stands. */
  chosen: Value;
  /** What to say while nothing is chosen. */
  placeholder?: string;
  onChoose: (value: Value) => void;
  style?: StyleProp<ViewStyle>;
}

/** A field that opens a list to choose one from. Where few and short, `ChoiceChips` show them all. */
export function ChoiceField<Value extends string | number>({
  title,
  titled,
  choices,
  chosen,
  placeholder = '',
  onChoose,
  style,
}: ChoiceFieldProps<Value>) {
  const [isOpen, setOpen] = useState(false);
  const current = choices.find(({ value }) => value === chosen);
  return (
    <>
      <OpeningField
        title={title}
        titled={titled}
        value={current?.label ?? (chosen === '' ? placeholder : String(chosen))}
        detail={current?.detail}
        muted={chosen === ''}
        isOpen={isOpen}
        onPress={() => setOpen(true)}
        style={style}
      />
      <ActionSheet
        visible={isOpen}
        title={title}
        onClose={() => setOpen(false)}
        actions={choices.map(({ value, label, detail }) => ({
          key: String(value),
          label,
          detail,
          selected: value === chosen,
          onPress: () => onChoose(value),
        }))}
      />
    </>
  );
}
