/** Remembers what has the focus, and gives what returns it, unless something else has taken it by then. */
export function rememberFocus() {
  const focused = document.activeElement;
  return () => {
    const isFree = document.activeElement === document.body;
    if (isFree && focused instanceof HTMLElement) focused.focus();
  };
}
