/** Whose text holds what is searched for, in any case of letters. A search of blanks finds all. */
export function findByText<Item>(
  items: readonly Item[],
  search: string,
  textOf: (item: Item) => string,
): readonly Item[] {
  if (!search.trim()) return items;
  const wanted = search.toLowerCase();
  return items.filter((item) => textOf(item).toLowerCase().includes(wanted));
}
