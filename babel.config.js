module.exports = {
  presets: ['expo/internal/babel-preset'],
  // In unit tests, `import()` is a `require` that comes later: Jest can't load modules any other way.
  env: { test: { plugins: ['@babel/plugin-transform-dynamic-import'] } },
};
