import { defineConfig } from '@playwright/test';

import { findChromium } from './scripts/chromium.mjs';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Tests wait more than they compute.
  workers: '100%',
  // Only a fault takes this long, also on a machine that is slow or busy.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  // One slip does not hold up everyone's work. The report names who needed the second try.
  retries: 1,
  forbidOnly: Boolean(process.env.CI),
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'en-US',
    timezoneId: 'Asia/Shanghai',
    // Recording every test would take as much of the processor as the tests themselves.
    trace: 'on-first-retry',
    launchOptions: { executablePath: findChromium() },
  },
});
