/*
 * Draws a list of actions as a sheet from the bottom, with an optional title above and a cancel
 * row below. The caller holds `visible` and hides the sheet in `onClose`, which the cancel row, a
 * tap outside, the back button and a chosen row all call. A chosen row then runs its action from a
 * timer, so closing comes first.
 */
import { ScrollView, StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { SheetFrame } from './BottomSheet';

export interface SheetAction {
  /**
   * React's key for the row, so it must be unique among the actions of one sheet.
   */
  key: string;
  label: string;
  /** Stands at the end of the row. */
  detail?: string;
  icon?: IconName;
  /**
   * Changes only the colour of the label and the icon; the sheet asks nothing before it runs the
   * action.
   */
  danger?: boolean;
  /** Marks the current one where the actions are options to choose from. */
  selected?: boolean;
  onPress: () => void;
}

interface ActionSheetProps {
  visible: boolean;
  /**
   * Also names the window for screen readers. Without it, or when it is empty, the line above the
   * rows is left out.
   */
  title?: string;
  actions: SheetAction[];
  onClose: () => void;
}

export function ActionSheet({ visible, title, actions, onClose }: ActionSheetProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();

  function choose(action: SheetAction) {
    onClose();
    // The sheet is gone before the action opens a screen or a dialog of its own.
    setTimeout(action.onPress);
  }

  return (
    <SheetFrame visible={visible} onClose={onClose} title={title}>
      {title ? (
        <Text numberOfLines={1} kind="note" color="textSecondary" centered style={styles.title}>
          {title}
        </Text>
      ) : null}
      <ScrollView style={styles.rows}>
        {actions.map((action, index) => {
          // Danger wins over the current one: a row that is both has its label in the error
          // colour, yet keeps the check and the heavier text.
          const ink = action.danger ? colors.error : action.selected ? colors.primary : colors.text;
          return (
            <View key={action.key} style={index > 0 && [styles.line, { borderColor: colors.borderStrong }]}>
              <Pressable
                role="button"
                aria-selected={action.selected}
                onPress={() => choose(action)}
                style={styles.row}
              >
                {action.icon && (
                  <Icon name={action.icon} size={18} color={action.danger ? colors.error : colors.primary} />
                )}
                <Text style={[styles.label, { color: ink }, action.selected && styles.selected]}>
                  {action.label}
                </Text>
                {action.detail && (
                  <Text color={action.selected ? 'primary' : 'textSecondary'}>{action.detail}</Text>
                )}
                {action.selected && <Icon name="check" size={18} color={colors.primary} />}
              </Pressable>
            </View>
          );
        })}
      </ScrollView>
      <Pressable role="button" onPress={onClose} style={styles.row}>
        <Text color="textSecondary" centered style={[styles.label, styles.cancel]}>
          {t('common.cancel')}
        </Text>
      </Pressable>
    </SheetFrame>
  );
}

/**
 * `rows` may shrink but not grow: a short list takes its own height, a long one scrolls within the
 * panel's height limit and leaves the cancel row in view.
 */
const styles = StyleSheet.create({
  title: { marginBottom: spacing.sm },
  rows: { flexGrow: 0, flexShrink: 1 },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.md,
    borderRadius: 12,
  },
  label: { flex: 1 },
  selected: { fontWeight: fontWeight.semibold },
  cancel: { fontWeight: fontWeight.medium },
});
