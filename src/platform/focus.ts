/** Remembers what has the focus, and gives what returns it. Phones do so themselves. */
export const rememberFocus = () => () => undefined;
