const appName = document.title;
let naming: ReturnType<typeof setTimeout> | undefined;

/** What the browser calls this page in its tabs, bookmarks and history. */
export function namePage(name: string): void {
  clearTimeout(naming);
  // The address changes a little later than the screen, and the history would give the name to the page before.
  naming = setTimeout(() => {
    document.title = name ? `${name} · ${appName}` : appName;
  }, 200);
}
