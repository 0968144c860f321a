import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { memoryIcons } from '@/components/memory/icons';
import { Stat } from '@/components/ui/figures/Stat';
import { MenuSection } from '@/components/ui/Menu';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { countMemory } from '@/lib/memory/counts';
import { partLabel } from '@/lib/memory/labels';
import { useMemoryOverview } from '@/lib/memory/queries';

const layers = [
  { layer: 'L1', name: 'memory.working', key: 'chat' },
  { layer: 'L2', name: 'memory.episodic', key: 'chat' },
  { layer: 'L3', name: 'memory.semantic', key: 'profile' },
] as const;

/** How much is remembered, in each layer and from each part of the app. */
export default function MemoryScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const overview = useMemoryOverview();

  const openPart = (layer: string, key: string) => ({
    pathname: '/(modal)/memory/[layer]/[key]' as const,
    params: { layer, key },
  });

  return (
    <ScrollScreen title={t('memory.title')} onRefresh={overview.refetch}>
      <Loaded query={overview} message={t('memory.loading')}>
        {(snapshot) => {
          const counts = countMemory(snapshot);
          return (
            <>
              <View style={styles.layers}>
                {layers.map(({ layer, name, key }) => (
                  <Stat
                    key={layer}
                    raised
                    color="primary"
                    value={counts[layer] ?? '—'}
                    label={`${layer} ${t(name)}`}
                    onPress={() => router.navigate(openPart(layer, key))}
                  />
                ))}
              </View>
              <MenuSection title={t('memory.sources')}>
                {counts.surfaces.map(({ surface, count }) => (
                  <MenuLink
                    key={surface}
                    icon={memoryIcons[surface]}
                    label={partLabel(t, 'L1', surface)}
                    subtitle={count === undefined ? '—' : t('memory.entries_count', { count })}
                    href={openPart('L1', surface)}
                  />
                ))}
              </MenuSection>
            </>
          );
        }}
      </Loaded>
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({ layers: { flexDirection: 'row', gap: spacing.md } });
