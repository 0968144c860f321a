/**
 * Stands behind every `import()`. What several screens share comes to browsers after the start: the build leaves a link
 * to it in the page.
 */
const load = require('expo/internal/async-require-module');

let shared = process.env.EXPO_OS === 'web' ? document.getElementById('shared-code') : null;
// The start's own script is here by now, and no longer needs the line.
if (shared) shared.rel = 'prefetch';

function asyncRequire(id, paths, name) {
  if (!shared) return load(id, paths, name);
  try {
    // Without paths it gives what came with the start, and throws for all else.
    return load(id, null, name);
  } catch {
    return globalThis.__loadBundleAsync(shared.getAttribute('href')).then(() => {
      shared = null;
      return load(id, paths, name);
    });
  }
}

module.exports = Object.assign(asyncRequire, load);
