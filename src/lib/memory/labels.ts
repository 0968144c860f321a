import type { Translate } from '@/i18n';

import type { MemoryLayer } from './client';

const layerKeys = { L1: 'memory.l1', L2: 'memory.l2', L3: 'memory.l3' } as const;
export const layerLabel = (t: Translate, layer: MemoryLayer) => t(layerKeys[layer]);

/** What a document or a part of the app is called. One that the app doesn't know yet goes by its own name. */
export function partLabel(t: Translate, layer: MemoryLayer, key: string): string {
  if (layer === 'L3') return t(`memory.${key}`, key);
  const titled = key.replace(/_/g, ' ').replace(/(^| )\S/g, (start) => start.toUpperCase());
  return t(`memory.surface_${key}`, titled);
}
