import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { IconButton } from '@/components/ui/IconButton';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { OutlineModule } from '@/lib/learning/creation';
import { deleteModule, deletePoint, isComplete, renameModule, type Outline } from '@/lib/learning/outline';

interface OutlineStepProps {
  outline: Outline;
  /** Why there is no newer one, or no path yet. */
  failure?: string;
  isCreating: boolean;
  onChange: (outline: Outline) => void;
  onConfirm: () => void;
  onRegenerate: () => void;
}

/** The outline that the tutor proposes. A person can rename its modules and take out what they don't need. */
export function OutlineStep(props: OutlineStepProps) {
  const { outline, failure, isCreating, onChange, onConfirm, onRegenerate } = props;
  const { t } = useTranslation();
  const [renamed, setRenamed] = useState<string | null>(null);
  const { title, description, modules, missing, deletedNames } = outline;

  return (
    <>
      {title || description ? (
        <Card title={title}>{description ? <Text>{description}</Text> : null}</Card>
      ) : null}
      {missing.length > 0 && (
        <IconNote
          icon="alertTriangle"
          color="warningText"
          text={missing.slice(0, 4).join('、') + (missing.length > 4 ? ` +${missing.length - 4}` : '')}
        />
      )}
      {modules.length === 0 && (
        <Text color="textSecondary" centered>
          {t('learning.outline_empty_hint')}
        </Text>
      )}
      {modules.map((module, index) => (
        <ModuleCard
          key={module.id}
          module={module}
          number={index + 1}
          isRenamed={renamed === module.id}
          onRename={(isOpen) => setRenamed(isOpen ? module.id : null)}
          onName={(name) => onChange(renameModule(outline, module.id, name))}
          onDelete={() => onChange(deleteModule(outline, module.id))}
          onDeletePoint={(id) => onChange(deletePoint(outline, module.id, id))}
        />
      ))}
      {deletedNames.length > 0 && (
        <Text kind="note" color="textSecondary">
          {t('learning.regenerate_hint')}
        </Text>
      )}
      {failure ? (
        <Text role="alert" color="dangerText" centered>
          {failure}
        </Text>
      ) : null}
      <Button
        label={t('learning.outline_confirm')}
        disabled={!isComplete(outline)}
        busy={isCreating}
        onPress={onConfirm}
      />
      <Button
        kind="outlined"
        icon="refresh"
        label={t('learning.regenerate')}
        disabled={isCreating}
        onPress={onRegenerate}
      />
    </>
  );
}

interface ModuleCardProps {
  module: OutlineModule;
  number: number;
  isRenamed: boolean;
  onRename: (isOpen: boolean) => void;
  onName: (name: string) => void;
  onDelete: () => void;
  onDeletePoint: (id: string) => void;
}

function ModuleCard({
  module,
  number,
  isRenamed,
  onRename,
  onName,
  onDelete,
  onDeletePoint,
}: ModuleCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { name, knowledge_points: points } = module;
  return (
    <Card style={styles.card}>
      <View style={styles.row}>
        <View style={[styles.number, { backgroundColor: colors.infoSoft }]}>
          <Text kind="note" strong color="primary">
            {number}
          </Text>
        </View>
        {isRenamed ? (
          <Input
            autoFocus
            aria-label={t('learning.rename')}
            value={name}
            onChangeText={onName}
            onBlur={() => onRename(false)}
            onSubmitEditing={() => onRename(false)}
            containerStyle={styles.grow}
          />
        ) : (
          <>
            <Text strong numberOfLines={2} style={styles.grow}>
              {name}
            </Text>
            <IconButton
              icon="pencil"
              label={`${t('learning.rename')}: ${name}`}
              onPress={() => onRename(true)}
            />
          </>
        )}
        <IconButton
          icon="trash"
          color="dangerText"
          label={`${t('learning.module_delete')}: ${name}`}
          onPress={onDelete}
        />
      </View>
      {points.length === 0 && (
        <Text kind="note" color="textSecondary">
          {t('learning.outline_empty_hint')}
        </Text>
      )}
      {points.map((point) => (
        <View key={point.id} style={styles.row}>
          <Text numberOfLines={2} style={[styles.grow, styles.point]}>
            {point.name}
          </Text>
          <IconButton
            icon="x"
            label={`${t('learning.kp_delete')}: ${point.name}`}
            onPress={() => onDeletePoint(point.id)}
          />
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 0 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  number: {
    width: 28,
    height: 28,
    marginRight: spacing.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  grow: { flex: 1 },
  point: { paddingLeft: 36 },
});
