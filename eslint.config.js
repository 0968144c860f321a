const expo = require('eslint-config-expo/flat');
const { defineConfig } = require('eslint/config');

/** Imports lead down the floors and never up: routes, components, pages, lib, i18n, platform. */
const floor = (folder, above, more = []) => ({
  files: [`src/${folder}/**`],
  // Tests talk to the sandbox server.
  ignores: ['**/*.test.*'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          { regex: '^\\.\\./', message: 'Name other folders by "@/…".' },
          ...above.map((name) => ({
            regex: `^@/${name}(/|$)`,
            message: `src/${folder} lies below src/${name}.`,
          })),
          ...more,
        ],
      },
    ],
  },
});

const others = (own = '') => ({
  regex: `^@/lib/(?!${own}/)[^/]+/(?!client$|queries$)`,
  message: 'A feature uses another by its client and its queries.',
});

module.exports = defineConfig([
  { ignores: ['dist/*', 'assets/vendor/*', 'android/*', '.expo/*', 'expo-env.d.ts'] },
  expo,
  { rules: { 'import/no-named-as-default-member': 'off' } },
  { files: ['**/*.ts', '**/*.tsx'], rules: { '@typescript-eslint/no-explicit-any': 'error' } },
  {
    files: ['src/**', 'routes/**'],
    // Where the kit's own texts and buttons are made, and formulas, which have measures of their own.
    ignores: ['src/components/ui/{Text,Pressable*}.tsx', 'src/components/rich/**', '**/*.test.tsx'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.object.name='router'][callee.property.name='push']",
          message: 'Two quick taps would open two screens: use navigate.',
        },
        {
          selector:
            "ImportDeclaration[source.value='react-native'] > ImportSpecifier[imported.name=/^(Text|Pressable)$/]",
          message: 'The kit has its own (src/components/ui).',
        },
      ],
    },
  },
  { files: ['src/**', 'routes/**'], rules: { 'no-console': ['error', { allow: ['warn', 'error'] }] } },
  floor('components', []),
  floor('pages', ['components']),
  floor('lib', ['components', 'pages'], [others()]),
  // Their own folders use each other.
  ...['markup', 'teacher'].map((name) => floor(`lib/${name}`, ['components', 'pages'], [others(name)])),
  floor('i18n', ['components', 'pages', 'lib']),
  floor('platform', ['components', 'pages', 'lib', 'i18n']),
]);
