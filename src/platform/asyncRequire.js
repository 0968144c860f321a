/**
 * Stands behind every `import()`. What several screens share comes to browsers with the first of them that is
 * opened, not with the start: the build leaves its address in the page.
 */
const load = require('expo/internal/async-require-module');

function asyncRequire(id, paths, name) {
  const shared = process.env.EXPO_OS === 'web' && document.getElementById('shared-code');
  if (!shared) return load(id, paths, name);
  try {
    // Without paths it gives what came with the start, and throws for all else.
    return load(id, null, name);
  } catch {
    return globalThis.__loadBundleAsync(shared.getAttribute('href')).then(() => {
      shared.remove();
      return load(id, paths, name);
    });
  }
}

module.exports = Object.assign(asyncRequire, load);
