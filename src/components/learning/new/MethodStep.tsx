import { ActivityIndicator } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

export type Method = 'fast' | 'ask' | 'chat';

const methods: { method: Method; icon: IconName }[] = [
  { method: 'fast', icon: 'flash-outline' },
  { method: 'ask', icon: 'help-circle-outline' },
  { method: 'chat', icon: 'chatbubble-ellipses-outline' },
];

interface MethodStepProps {
  /** The chat is being made ready. */
  isCreating: boolean;
  onChoose: (method: Method) => void;
}

/** How the outline of a new path comes about. */
export function MethodStep({ isCreating, onChoose }: MethodStepProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <Text color="textSecondary">{t('learning.method_desc')}</Text>
      {methods.map(({ method, icon }) => (
        <ListCard
          key={method}
          leading={<Icon name={icon} color={colors.primary} />}
          title={t(`learning.method_${method}_title`)}
          dimmed={isCreating}
          right={
            isCreating && method === 'chat' ? (
              <ActivityIndicator size="small" color={colors.primary} />
            ) : (
              <Icon name="chevronRight" size={18} color={colors.textMuted} />
            )
          }
          onPress={() => isCreating || onChoose(method)}
        >
          <Text kind="note" color="textSecondary">
            {t(`learning.method_${method}_desc`)}
          </Text>
        </ListCard>
      ))}
    </>
  );
}
