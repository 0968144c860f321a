import { LinearGradient } from 'expo-linear-gradient';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme, withAlpha } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface QuestionBodyProps {
  isOpen: boolean;
  /** Missing while it can't be opened. */
  onToggle?: () => void;
  children: ReactNode;
}

const closedHeight = 92;
/** What is hardly higher than that is not worth a button. */
const longHeight = 100;

/** A question with its answers, of which only the beginning shows where they are long. */
export function QuestionBody({ isOpen, onToggle, children }: QuestionBodyProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isLong, setLong] = useState(false);
  return (
    <View>
      <View style={!isOpen && styles.closed}>
        <View
          onLayout={({ nativeEvent }) => setLong(nativeEvent.layout.height > longHeight)}
          style={styles.content}
        >
          {children}
        </View>
        {isLong && !isOpen && (
          <LinearGradient colors={[withAlpha(colors.surface, '00'), colors.surface]} style={styles.fade} />
        )}
      </View>
      {isLong && (
        <Pressable
          role="button"
          aria-expanded={isOpen}
          disabled={!onToggle}
          onPress={onToggle}
          style={[styles.toggle, !isOpen && styles.overFade, !onToggle && styles.hidden]}
        >
          <Icon name={isOpen ? 'chevronUp' : 'chevronDown'} size={15} color={colors.primary} />
          <Text kind="note" color="primary">
            {t(isOpen ? 'questions.collapse' : 'questions.expand_article')}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  closed: { maxHeight: closedHeight, overflow: 'hidden' },
  // Keeps its own height in one that is lower.
  content: { flexShrink: 0, gap: spacing.sm },
  fade: { position: 'absolute', right: 0, bottom: 0, left: 0, height: 56, pointerEvents: 'none' },
  toggle: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
  },
  // Its upper half lies over the lines that fade out.
  overFade: { marginTop: -22 },
  // Keeps its place, so that no card moves under the finger.
  hidden: { opacity: 0 },
});
