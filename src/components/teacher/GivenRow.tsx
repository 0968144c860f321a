/*
 * Draws one assignment as a list card with an icon for its kind, the caller's detail line and the
 * caller's control at the end. A kind that `normalizeAssignKind` can't place gets the 'kb' icon,
 * and a row with an empty title shows its `resource_ref` instead.
 */
import type { ReactElement } from 'react';

import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { normalizeAssignKind, type AssignmentRow } from '@/lib/teacher/giving/assignments';

import { kindIcons } from './kinds';

interface GivenRowProps {
  row: AssignmentRow;
  detail: string;
  /** The way to take it back. */
  right: ReactElement;
}

/** What one student was given. */
export function GivenRow({ row, detail, right }: GivenRowProps) {
  const { colors } = useTheme();
  return (
    <ListCard
      leading={<Icon name={kindIcons[normalizeAssignKind(row.kind) ?? 'kb']} color={colors.primary} />}
      title={row.title || row.resource_ref}
      right={right}
    >
      <Text kind="note" color="textSecondary">
        {detail}
      </Text>
    </ListCard>
  );
}
