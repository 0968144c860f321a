import { Tabs, useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTabBarHeight } from '@/components/frame/useTabBarHeight';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { shadows, useTheme } from '@/components/ui/theme';
import { UpdateDialog } from '@/components/update/UpdateDialog';
import { useTranslation, type TextKey } from '@/i18n';
import { InFront } from '@/platform/inFront';

interface Tab {
  name: string;
  title: TextKey;
  icon: IconName;
  focusedIcon: IconName;
  /** Reached by its address only. */
  hidden?: boolean;
}

const tabs: Tab[] = [
  { name: 'index', title: 'tabs.home', icon: 'home-outline', focusedIcon: 'home' },
  {
    name: 'tutor',
    title: 'tabs.assistant',
    icon: 'chatbubble-ellipses-outline',
    focusedIcon: 'chatbubble-ellipses',
  },
  { name: 'books', title: 'tabs.books', icon: 'library-outline', focusedIcon: 'library' },
  { name: 'reading', title: 'tabs.reading', icon: 'reader-outline', focusedIcon: 'reader', hidden: true },
  { name: 'profile', title: 'tabs.profile', icon: 'person-outline', focusedIcon: 'person' },
];

export default function TabsLayout() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const height = useTabBarHeight();

  return (
    <>
      <Tabs
        screenLayout={({ children }) => <TabContent>{children}</TabContent>}
        screenOptions={{
          headerShown: false,
          tabBarActiveTintColor: colors.primary,
          tabBarInactiveTintColor: colors.textSecondary,
          tabBarLabel: ({ color, children }) => (
            <Text
              numberOfLines={1}
              maxFontSizeMultiplier={1.15}
              size={12}
              strong
              style={[styles.label, { color }]}
            >
              {children}
            </Text>
          ),
          tabBarStyle: {
            height: height + insets.bottom,
            // Each tab brings five points of its own.
            paddingTop: 1,
            paddingBottom: 1 + insets.bottom,
            borderTopWidth: StyleSheet.hairlineWidth,
            borderTopColor: colors.border,
            backgroundColor: colors.surface,
            ...shadows.nav,
          },
        }}
      >
        {tabs.map(({ name, title, icon, focusedIcon, hidden }) => (
          <Tabs.Screen
            key={name}
            name={name}
            options={{
              title: t(title),
              href: hidden ? null : undefined,
              tabBarIcon: ({ focused }) => (
                <Icon
                  name={focused ? focusedIcon : icon}
                  size={24}
                  color={focused ? colors.primary : colors.textMuted}
                />
              ),
            }}
          />
        ))}
      </Tabs>
      <UpdateDialog />
    </>
  );
}

const TabContent = ({ children }: { children: ReactNode }) => (
  <InFront isInFront={useIsFocused()}>{children}</InFront>
);

const styles = StyleSheet.create({
  label: { marginTop: 2 },
});
