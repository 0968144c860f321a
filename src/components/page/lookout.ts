/**
 * Runs in each page before the page's own script, and is written for web views that are too old for that one: it tells
 * the app of them. In browsers, it asks anew for styles and scripts that did not come, until the line is back.
 */
export const lookout = `(function () {
  var secret = document.querySelector('meta[name="page-secret"]').content;
  addEventListener('DOMContentLoaded', function () {
    if (window.callPage || !window.ReactNativeWebView) return;
    ReactNativeWebView.postMessage(JSON.stringify({ secret: secret, message: { type: 'page_fails' } }));
  });
  addEventListener('error', function (event) {
    var file = event.target;
    if (file === window || !file.matches('link, script[defer]')) return;
    setTimeout(function () {
      var next = document.createElement(file.localName);
      for (var i = 0; i < file.attributes.length; i++) next.setAttribute(file.attributes[i].name, file.attributes[i].value);
      file.parentNode.replaceChild(next, file);
    }, 2000);
  }, true);
})();`;
