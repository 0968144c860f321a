/** An object whose values are made when they are first needed: a start needs few of the app's texts. */
export function lazily<Values extends object>(makers: {
  readonly [Name in keyof Values]: () => Values[Name];
}): Values {
  const values = {} as Values;
  for (const name in makers) {
    const get = () => {
      const value = makers[name]();
      Object.defineProperty(values, name, { value });
      return value;
    };
    Object.defineProperty(values, name, { get, enumerable: true, configurable: true });
  }
  return values;
}
