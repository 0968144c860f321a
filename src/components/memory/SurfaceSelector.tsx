import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { useTranslation } from '@/i18n';
import { MEMORY_L3_KEYS, MEMORY_SURFACES, type DocumentLayer } from '@/lib/memory/client';
import { layerLabel, partLabel } from '@/lib/memory/labels';

import { memoryIcons } from './icons';

interface SurfaceSelectorProps {
  layer: DocumentLayer;
  selectedKey: string;
  onSelect: (key: string) => void;
}

/** The documents of a layer. */
export function SurfaceSelector({ layer, selectedKey, onSelect }: SurfaceSelectorProps) {
  const { t } = useTranslation();
  const keys = layer === 'L2' ? MEMORY_SURFACES : MEMORY_L3_KEYS;
  return (
    <ChoiceChips
      label={layerLabel(t, layer)}
      choices={keys.map((key) => ({ value: key, label: partLabel(t, layer, key), icon: memoryIcons[key] }))}
      chosen={selectedKey}
      onChoose={onSelect}
    />
  );
}
