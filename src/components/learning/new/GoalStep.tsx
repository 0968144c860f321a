import { StyleSheet, View } from 'react-native';

import { TOPIC_AVATARS } from '@/components/learning/TopicGlyph';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { PathForm } from '@/lib/learning/form';

type PathIdea = Pick<PathForm, 'goal' | 'name' | 'emoji'>;

interface GoalStepProps {
  idea: PathIdea;
  onChange: (change: Partial<PathIdea>) => void;
  onNext: () => void;
}

/** What a new path is to lead to, and how it looks in the list. */
export function GoalStep({ idea, onChange, onNext }: GoalStepProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <Card>
        <Input
          multiline
          label={t('learning.goal_label')}
          placeholder={t('learning.goal_placeholder')}
          value={idea.goal}
          onChangeText={(goal) => onChange({ goal })}
          style={styles.goal}
        />
        <Input
          label={t('learning.name_label')}
          placeholder={t('learning.name_placeholder')}
          value={idea.name}
          onChangeText={(name) => onChange({ name })}
        />
      </Card>
      <Card title={t('learning.emoji_label')}>
        <View role="radiogroup" aria-label={t('learning.emoji_label')} style={styles.avatars}>
          {TOPIC_AVATARS.map(({ value, icon }) => {
            const isChosen = value === idea.emoji;
            return (
              <Pressable
                key={value}
                role="radio"
                aria-checked={isChosen}
                aria-label={value}
                onPress={() => onChange({ emoji: value })}
                style={[
                  styles.avatar,
                  { borderColor: colors.borderStrong },
                  isChosen && { borderColor: colors.primary, backgroundColor: colors.infoSoft },
                ]}
              >
                <Icon name={icon} size={22} color={isChosen ? colors.primary : colors.textSecondary} />
              </Pressable>
            );
          })}
        </View>
      </Card>
      <Button label={t('common.next')} disabled={!idea.goal.trim()} onPress={onNext} />
    </>
  );
}

const styles = StyleSheet.create({
  goal: { minHeight: 112 },
  avatars: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  avatar: {
    // Five in a row, as wide as the card.
    flexBasis: '16%',
    flexGrow: 1,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
});
