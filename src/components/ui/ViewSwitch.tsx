import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon, type IconName } from './Icon';
import { Pressable } from './Pressable';
import { Text } from './Text';
import { borderRadius, spacing, useTheme } from './theme';

interface ViewSwitchProps<Value extends string> {
  views: readonly { value: Value; label: string; icon?: IconName }[];
  current: Value;
  onChange: (value: Value) => void;
  /** A choice that does more than show another view is a "radio". */
  kind?: 'tab' | 'radio';
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Two to four views of a screen, side by side. */
export function ViewSwitch<Value extends string>({
  views,
  current,
  onChange,
  kind = 'tab',
  disabled,
  style,
}: ViewSwitchProps<Value>) {
  const { colors } = useTheme();
  // Four leave no room for long words in large letters, unless each takes what it needs.
  const isTight = views.length > 3;
  return (
    <View
      role={kind === 'tab' ? 'tablist' : 'radiogroup'}
      style={[styles.track, { backgroundColor: colors.inputBg }, style]}
    >
      {views.map((view) => {
        const isCurrent = view.value === current;
        const color = isCurrent ? 'primary' : 'textSecondary';
        return (
          <Pressable
            key={view.value}
            role={kind}
            aria-selected={kind === 'tab' ? isCurrent : undefined}
            aria-checked={kind === 'radio' ? isCurrent : undefined}
            disabled={disabled}
            onPress={() => onChange(view.value)}
            style={[
              styles.view,
              isTight ? styles.asWideAsNeeded : styles.equallyWide,
              isCurrent && [styles.current, { backgroundColor: colors.surface }],
            ]}
          >
            {view.icon && <Icon name={view.icon} size={15} color={colors[color]} />}
            <Text
              maxFontSizeMultiplier={isTight ? 1 : undefined}
              kind="note"
              strong
              centered
              color={color}
              style={styles.label}
            >
              {view.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: 2, borderRadius: borderRadius.md },
  equallyWide: { flex: 1, paddingHorizontal: spacing.xs },
  asWideAsNeeded: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 2 },
  view: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    borderRadius: 10,
  },
  current: { boxShadow: '0 1px 3px rgba(0, 0, 0, 0.12)' },
  label: { flexShrink: 1 },
});
