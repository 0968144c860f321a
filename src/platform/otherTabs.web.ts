/** Calls `look` when another tab has stored something new under `key`, and when this tab comes to the front. */
export function onOtherTab(key: string, look: () => void): void {
  window.addEventListener('storage', (event) => {
    if (event.key === key && event.newValue) look();
  });
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) look();
  });
}
