import { LinearGradient } from 'expo-linear-gradient';
import { useFocusEffect, useRouter } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { FeatureCard } from '@/components/home/FeatureCard';
import { NewChatCard } from '@/components/home/NewChatCard';
import { OnboardingTasks } from '@/components/home/OnboardingTasks';
import { PlanCard } from '@/components/home/PlanCard';
import { RecentChats } from '@/components/home/RecentChats';
import { Shortcuts } from '@/components/home/Shortcuts';
import { useHomeMetrics } from '@/components/home/useHomeMetrics';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { getGreeting } from '@/lib/home/greeting';
import { sendKept } from '@/lib/homework/kept';
import { useClassOverview } from '@/lib/homework/queries';
import { useNow } from '@/lib/time';
import { useYouthLocked } from '@/lib/youth';

export default function HomeScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const router = useRouter();
  const metrics = useHomeMetrics();
  const youthLocked = useYouthLocked();
  const overview = useClassOverview();
  useFocusEffect(sendOnFocus);
  const greeting = getGreeting(new Date(useNow()).getHours());

  const openChat = (params?: { prompt: string }) =>
    router.navigate({ pathname: '/(workspace)/chat/[sessionId]', params: { sessionId: 'new', ...params } });

  return (
    <LinearGradient colors={[colors.background, colors.backgroundBottom]} style={styles.screen}>
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { gap: metrics.mb, paddingTop: insets.top + 12, paddingHorizontal: metrics.padX },
        ]}
      >
        <View style={styles.greeting}>
          <View style={styles.greetingLine}>
            <Text role="heading" size={metrics.title} style={styles.title}>
              {t(greeting.text)}
            </Text>
            <Icon name={greeting.icon} size={metrics.title} color={colors.warning} />
          </View>
          <Text color="textSecondary">{t('home.welcome_subtitle')}</Text>
        </View>

        <OnboardingTasks />
        <NewChatCard onPress={() => openChat()} />

        <View style={[styles.features, { gap: metrics.gap }]}>
          <FeatureCard
            icon="cpu"
            color={colors.primary}
            background={colors.infoSoft}
            title={t('home.ai_tutor_title')}
            subtitle={t('home.tutor_card_sub')}
            onPress={() => router.navigate(youthLocked ? '/(modal)/youth' : '/(workspace)/agents')}
          />
          <FeatureCard
            icon="layers"
            color="#8B5CF6"
            background="#F3E8FF"
            title={t('home.kb_card_title')}
            subtitle={t('home.kb_card_sub')}
            onPress={() => router.navigate('/knowledge')}
          />
        </View>

        <PlanCard
          onOpen={() => router.navigate('/(workspace)/learning')}
          onCreate={() => router.navigate('/(workspace)/learning/create')}
        />
        <Shortcuts pendingExams={overview.isSuccess ? overview.data.pendingExams : 0} />

        <RecentChats onAsk={(prompt) => openChat({ prompt })} />
      </ScrollView>
    </LinearGradient>
  );
}

/** Homework that was answered without a line, also before the app was closed. */
const sendOnFocus = () => void sendKept();

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingBottom: 40 },
  greeting: { gap: spacing.xs },
  greetingLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { fontWeight: fontWeight.bold },
  features: { flexDirection: 'row' },
});
