// What page scripts use and older web views lack, down to Chrome 66. The build puts it before each script.

give(Array.prototype, {
  at(this: unknown[], index: number) {
    return this[index < 0 ? this.length + index : index];
  },
  flat(this: unknown[]) {
    return ([] as unknown[]).concat(...this);
  },
  flatMap(this: unknown[], change: (item: unknown, index: number) => unknown) {
    return ([] as unknown[]).concat(...this.map((item, index) => change(item, index)));
  },
});

give(String.prototype, {
  *matchAll(this: string, pattern: RegExp) {
    const search = new RegExp(pattern);
    for (let found = search.exec(this); found; found = search.exec(this)) {
      // Behind an empty one, it would find the same again.
      if (!found[0]) search.lastIndex += 1;
      yield found;
    }
  },
  replaceAll(this: string, old: string, next: string) {
    return this.split(old).join(next);
  },
});

give(Object, {
  fromEntries(entries: Iterable<[string, unknown]>) {
    let made: Record<string, unknown> = {};
    // An assignment to "__proto__" would do more than name a value.
    for (const [name, value] of entries) made = { ...made, [name]: value };
    return made;
  },
});

function give(owner: object, functions: object) {
  for (const [name, value] of Object.entries(functions)) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
  }
}
