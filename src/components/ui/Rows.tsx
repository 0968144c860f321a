import { useDeferredValue, type ReactElement } from 'react';

/** About what a screen holds. */
const first = 20;

interface RowsProps<Item> {
  items: readonly Item[];
  children: (item: Item, index: number) => ReactElement;
}

/** The rows of a card, which may be many: the first ones show at once, and the others as soon as they are drawn. */
export function Rows<Item>({ items, children }: RowsProps<Item>) {
  const count = useDeferredValue(items.length, first);
  return items.slice(0, Math.max(count, first)).map(children);
}
