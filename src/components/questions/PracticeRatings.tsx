import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { practiceRatings, type PracticeRating } from '@/lib/questions/practiceClient';

const looks: Record<PracticeRating, readonly [IconName, ColorName]> = {
  again: ['rotateCcw', 'error'],
  hard: ['lightbulb', 'warning'],
  good: ['checkCircle', 'success'],
  easy: ['zap', 'info'],
};

interface PracticeRatingsProps {
  /** `null` where the person judges for themselves. */
  verdict: boolean | null;
  /** The rating that is on its way. */
  saving: PracticeRating | undefined;
  disabled: boolean;
  onRate: (rating: PracticeRating) => void;
}

/** How well the answer was remembered. */
export function PracticeRatings({ verdict, saving, disabled, onRate }: PracticeRatingsProps) {
  const { t } = useTranslation();
  return (
    <>
      {verdict === null ? (
        <View style={styles.ratings}>
          <Text role="heading" strong>
            {t('practice.how_remember')}
          </Text>
          <View style={styles.grid}>
            {practiceRatings.map((rating) => (
              <Rating
                key={rating}
                rating={rating}
                disabled={disabled}
                isSaving={saving === rating}
                onPress={() => onRate(rating)}
              />
            ))}
          </View>
        </View>
      ) : (
        <Button
          label={t(verdict ? 'practice.mastered_next' : 'practice.practice_again')}
          disabled={disabled}
          busy={saving !== undefined}
          onPress={() => onRate(verdict ? 'good' : 'again')}
        />
      )}
      {saving && (
        <Text role="status" kind="note" color="textSecondary" centered>
          {t('practice.saving')}
        </Text>
      )}
    </>
  );
}

interface RatingProps {
  rating: PracticeRating;
  disabled: boolean;
  isSaving: boolean;
  onPress: () => void;
}

function Rating({ rating, disabled, isSaving, onPress }: RatingProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [icon, color] = looks[rating];
  return (
    <Pressable
      role="button"
      aria-busy={isSaving}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.rating,
        { backgroundColor: colors.surface, borderColor: colors[color] },
        disabled && !isSaving && styles.disabled,
      ]}
    >
      <View style={styles.name}>
        <Icon name={icon} size={18} color={colors[color]} />
        <Text strong>{t(`practice.rating_${rating}`)}</Text>
      </View>
      <Text kind="note" color="textSecondary">
        {t(`practice.rating_${rating}_desc`)}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  ratings: { gap: spacing.md },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  // Two to a row.
  rating: {
    flexGrow: 1,
    flexBasis: '40%',
    gap: spacing.xs,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  name: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  disabled: { opacity: 0.4 },
});
