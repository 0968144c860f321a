import { useTranslation } from 'react-i18next';
import { Pressable, Text } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

export default function Index() {
  const { t } = useTranslation();
  return (
    <Pressable role="button">
      <Svg width={24} height={24}>
        <Circle cx={12} cy={12} r={12} />
      </Svg>
      <Text>{t('start')}</Text>
    </Pressable>
  );
}
