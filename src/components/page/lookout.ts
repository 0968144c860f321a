/**
 * Runs in each page before the page's own script, and is written for web views that are too old for that one: it tells
 * the app of them.
 */
export const lookout = `(function () {
  var secret = document.querySelector('meta[name="page-secret"]').content;
  addEventListener('DOMContentLoaded', function () {
    if (window.callPage || !window.ReactNativeWebView) return;
    ReactNativeWebView.postMessage(JSON.stringify({ secret: secret, message: { type: 'page_fails' } }));
  });
})();`;
