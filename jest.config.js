/** What the tests compile among the installed packages: React Native's own kind, and those published as modules only. */
const compiled = ['react-native', '@react-native', 'expo', '@expo', 'standard-navigation', 'marked'];

// Days begin as they do for the people who use the app, not in UTC.
process.env.TZ = 'Asia/Shanghai';

module.exports = {
  // On a new or busy machine a first test also waits for its modules to be compiled.
  testTimeout: 60_000,
  // Larger workers take so long to end that Jest reports them as stuck.
  workerIdleMemoryLimit: '500MB',
  projects: [
    {
      preset: 'jest-expo/android',
      setupFiles: ['<rootDir>/jest.setup.ts'],
      testMatch: ['<rootDir>/{src,modules}/**/*.test.{ts,tsx}'],
      transformIgnorePatterns: [`/node_modules/(?!(${compiled.join('|')}))`],
      moduleNameMapper: {
        '^@react-native-async-storage/async-storage$':
          '@react-native-async-storage/async-storage/jest/async-storage-mock',
      },
    },
    {
      displayName: 'Server',
      testEnvironment: 'node',
      testMatch: ['<rootDir>/{server,scripts}/**/*.test.ts'],
      moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1' },
    },
  ],
};
