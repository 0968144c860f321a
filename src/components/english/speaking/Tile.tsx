import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { borderRadius } from '@/components/ui/theme';

/** A coloured square at the head of a row. */
export function Tile({ tile, children }: { tile: { bg: string }; children: ReactNode }) {
  return <View style={[styles.tile, { backgroundColor: tile.bg }]}>{children}</View>;
}

const styles = StyleSheet.create({
  tile: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
});
