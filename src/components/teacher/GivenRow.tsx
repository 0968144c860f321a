import { StyleSheet } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Pressable } from '@/components/ui/Pressable';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { normalizeAssignKind, type AssignmentRow } from '@/lib/teacher/assignments';

import { kindIcons } from './kinds';

interface GivenRowProps {
  row: AssignmentRow;
  detail: string;
  onRevoke: () => void;
}

/** What one student was given, and can be taken back. */
export function GivenRow({ row, detail, onRevoke }: GivenRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const title = row.title || row.resource_ref;
  return (
    <ListCard
      leading={<Icon name={kindIcons[normalizeAssignKind(row.kind) ?? 'kb']} color={colors.primary} />}
      title={title}
      subtitle={detail}
      right={
        <Pressable
          role="button"
          aria-label={`${t('teacher.revoke')}: ${title}`}
          onPress={onRevoke}
          style={styles.revoke}
        >
          <Icon name="trash" size={18} color={colors.error} />
        </Pressable>
      }
    />
  );
}

const styles = StyleSheet.create({
  revoke: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
