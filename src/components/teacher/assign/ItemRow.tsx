import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';

interface ItemRowProps {
  title: string;
  detail: string;
  /** How far it is, where that is worth a word. */
  state?: string;
  /** Only what is finished can be given out. */
  isReady: boolean;
  isChosen: boolean;
  onToggle: () => void;
}

/** A paper or a resource to choose. */
export function ItemRow({ title, detail, state, isReady, isChosen, onToggle }: ItemRowProps) {
  return (
    <ListCard
      title={title}
      subtitle={detail}
      right={state && <Badge label={state} tone={isReady ? 'good' : 'warning'} />}
      checked={isChosen}
      disabled={!isReady}
      dimmed={!isReady}
      onPress={onToggle}
    />
  );
}
