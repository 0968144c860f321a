const { getDefaultConfig } = require('expo/metro-config');
const { readFileSync } = require('fs');
const { buildPages } = require('./scripts/pages.mjs');

buildPages();

const config = getDefaultConfig(__dirname);

// A module runs when something in it is first used, so that a start runs only what it shows.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

config.transformer.asyncRequireModulePath = `${__dirname}/src/platform/asyncRequire.js`;

// For browsers the app's configuration is compiled into a module, which must not come from an older cache.
config.cacheVersion = [process.env.API_BASE, readFileSync(`${__dirname}/app.config.ts`)].join();

module.exports = config;
