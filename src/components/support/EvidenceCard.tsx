import { useMutation } from '@tanstack/react-query';
import type { Dispatch, SetStateAction } from 'react';
import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { pickEvidence, type Evidence } from '@/lib/support';

const most = 3;

interface EvidenceCardProps {
  evidence: Evidence[];
  onChange: Dispatch<SetStateAction<Evidence[]>>;
}

export function EvidenceCard({ evidence, onChange }: EvidenceCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();

  const adding = useMutation({
    mutationFn: pickEvidence,
    onSuccess: (picked) => {
      if (typeof picked === 'string') void dialog.alert(t(picked), { title: t('dom_safety.tip') });
      else if (picked) onChange((others) => [...others, picked]);
    },
  });

  return (
    <Card
      title={t('dom_safety.report.evidence_label')}
      aside={t('dom_safety.report.evidence_optional', { max: most })}
    >
      <View style={styles.row}>
        {evidence.map((picture) => (
          <View key={picture.uri}>
            <Image source={{ uri: picture.uri }} style={styles.tile} />
            <Pressable
              role="button"
              aria-label={t('dom_safety.report.remove_evidence')}
              onPress={() => onChange((all) => all.filter((other) => other !== picture))}
              style={styles.remove}
            >
              <View style={[styles.cross, { backgroundColor: colors.text }]}>
                <Icon name="x" size={14} color="#FFF" />
              </View>
            </Pressable>
          </View>
        ))}
        {adding.isPending ? (
          <ActivityIndicator color={colors.primary} style={styles.tile} />
        ) : (
          evidence.length < most && (
            <>
              <AddTile
                icon="image"
                label={t('dom_safety.report.gallery')}
                onPress={() => adding.mutate('gallery')}
              />
              <AddTile icon="camera" label={t('chat.take_photo')} onPress={() => adding.mutate('camera')} />
            </>
          )
        )}
      </View>
    </Card>
  );
}

function AddTile({ icon, label, onPress }: { icon: IconName; label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={[styles.tile, styles.add, { borderColor: colors.textMuted }]}
    >
      <Icon name={icon} size={22} color={colors.textSecondary} />
      <Text numberOfLines={1} kind="caption" color="textSecondary">
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  tile: { width: 72, height: 72, borderRadius: borderRadius.md },
  add: { alignItems: 'center', justifyContent: 'center', gap: 4, borderWidth: 1, borderStyle: 'dashed' },
  // A target of 44 points around a small mark at the corner.
  remove: {
    position: 'absolute',
    top: -16,
    right: -16,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  cross: { width: 22, height: 22, alignItems: 'center', justifyContent: 'center', borderRadius: 11 },
});
