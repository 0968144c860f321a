import { record } from '@/lib/http';

/** Where a lesson's page shows its captions, and its own buttons for the full screen. */
export const CAPTION_BAND_SELECTORS = ['[data-caption]', '[style*="bottom: 64px"]'];
export const FS_BUTTON_SELECTORS = ['button[aria-label*="ullscreen"]', 'button[title*="ullscreen"]'];

const landscape = `@media (orientation: landscape) {
#player { max-width: none !important; }
#player > div { width: auto !important; height: 100vh !important; height: 100dvh !important; aspect-ratio: 16 / 9 !important; margin: 0 auto !important; }
}`;

/**
 * Runs in the page of a lesson, which isn't ours: tells the app its captions, hides its buttons for the full screen
 * and fits it to one. A second run in the same page does nothing.
 */
export const buildBridgeScript = (): string => `(function () {
if (window.__qvLessonBridge) return;
window.__qvLessonBridge = true;
var captions = ${JSON.stringify(CAPTION_BAND_SELECTORS)};
var buttons = ${JSON.stringify(FS_BUTTON_SELECTORS.join(','))};
var told = null, band = null, watcher = null;
function safely(run) { try { return run(); } catch (error) { return null; } }
function post(text) {
  var letter = JSON.stringify({ type: 'lesson-caption', text: text });
  if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(letter);
  else if (window.parent !== window) window.parent.postMessage(letter, '*');
}
function tell() {
  var text = band ? band.textContent || '' : null;
  if (text === null || text === told) return;
  told = text;
  post(text);
}
function findBand() {
  for (var i = 0; i < captions.length; i++) {
    var found = safely(function () { return document.querySelector(captions[i]); });
    if (found) return found;
  }
  return null;
}
function watchBand() {
  var found = findBand();
  if (!found || found === band) return;
  band = found;
  if (watcher) watcher.disconnect();
  if (!window.MutationObserver) return;
  watcher = new MutationObserver(function () { safely(tell); });
  watcher.observe(band, { childList: true, subtree: true, characterData: true });
}
function hideButtons() {
  document.querySelectorAll(buttons).forEach(function (button) { button.style.display = 'none'; });
}
function look() { safely(hideButtons); safely(watchBand); safely(tell); }
safely(function () {
  if (document.getElementById('__qv_land_fit')) return;
  var style = document.createElement('style');
  style.id = '__qv_land_fit';
  style.textContent = ${JSON.stringify(landscape)};
  (document.head || document.documentElement).appendChild(style);
});
look();
safely(function () { new MutationObserver(look).observe(document, { childList: true, subtree: true }); });
setInterval(look, 1000);
})();`;

/** The caption in a message of the page; null where it is about something else. */
export function parseCaptionMessage(message: unknown): string | null {
  try {
    const { type, text } = record(JSON.parse(String(message)));
    return type === 'lesson-caption' && typeof text === 'string' ? text : null;
  } catch {
    return null;
  }
}
