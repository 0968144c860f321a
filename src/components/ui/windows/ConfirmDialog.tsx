import { useState } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, spacing, useTheme } from '@/components/ui/theme';

import { Modal } from './Modal';

export interface DialogButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

export interface ConfirmDialogProps {
  /** Held by the caller: a button only runs its own action. */
  visible: boolean;
  title: string;
  message: string;
  buttons: DialogButton[];
  /** What a button started is still running. */
  busy?: boolean;
  /** Why it failed. */
  error?: string;
  /** The close mark and the back button. Without it they do what the cancel button does. */
  onClose?: () => void;
  /** A word to type before any button but cancel works. */
  confirmWord?: string;
  confirmHint?: string;
}

export function ConfirmDialog({
  visible,
  title,
  message,
  buttons,
  busy = false,
  error,
  onClose,
  confirmWord = '',
  confirmHint,
}: ConfirmDialogProps) {
  const { colors } = useTheme();
  const [typed, setTyped] = useState('');
  if (!visible && typed) setTyped('');

  const matches = !confirmWord || plain(typed) === plain(confirmWord);
  const close = onClose ?? buttons.find(({ style }) => style === 'cancel')?.onPress;

  return (
    <Modal visible={visible} title={title} centered onClose={() => close?.()}>
      {message ? (
        <ScrollView style={styles.text}>
          <Text color="textSecondary">{message}</Text>
        </ScrollView>
      ) : null}
      {confirmWord ? (
        <TextInput
          value={typed}
          onChangeText={setTyped}
          placeholder={confirmHint}
          placeholderTextColor={colors.textMuted}
          aria-label={confirmHint ?? confirmWord}
          autoCorrect={false}
          autoCapitalize="none"
          editable={!busy}
          style={[
            styles.word,
            {
              color: colors.text,
              backgroundColor: colors.surfaceLight,
              borderColor: matches ? colors.primary : colors.border,
              outlineColor: colors.primary,
            },
          ]}
        />
      ) : null}
      {error ? (
        <Text role="alert" kind="note" color="error" style={styles.error}>
          {error}
        </Text>
      ) : null}
      <View style={styles.buttons}>
        {buttons.map(({ text, style, onPress }, index) => {
          const cancels = style === 'cancel';
          return (
            <Button
              key={index}
              label={text}
              kind={cancels ? 'quiet' : 'filled'}
              destructive={style === 'destructive'}
              busy={busy && !cancels}
              disabled={(busy && cancels) || (!matches && !cancels)}
              onPress={onPress}
              style={[styles.button, busy && styles.waiting]}
            />
          );
        })}
      </View>
    </Modal>
  );
}

const plain = (word: string) => word.trim().toLowerCase();

const styles = StyleSheet.create({
  // Scrolls only where a message is longer than the window, so that the buttons stay in reach.
  text: { flexGrow: 0, flexShrink: 1, marginBottom: spacing.lg },
  word: {
    minHeight: 44,
    marginBottom: spacing.lg,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
  },
  error: { marginBottom: spacing.base },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  // Long words stay whole, also as large texts.
  button: { flex: 1, paddingHorizontal: spacing.xs },
  waiting: { opacity: 0.6 },
});
