import angular from '@analogjs/vite-plugin-angular';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findChromium } from './host/chromium/find-chromium.mjs';

export default defineConfig({
  test: {
    // Ten times faster: test files share their workers, so a test leaves no global state behind.
    isolate: false,
    // Limits only matter when something is broken: a busy machine takes its time.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 60_000 } },
    browser: { connectTimeout: 300_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          include: ['{bench,editions,host,local-shop,tools,web}/**/*.spec.ts'],
          exclude: ['**/*.browser.spec.ts'],
        },
      },
      {
        extends: true,
        plugins: [angular({ tsconfig: 'tsconfig.web.json' })],
        // Finds all packages before the tests start. Otherwise a package found later would reload the page with a
        // second copy of Angular.
        optimizeDeps: { entries: ['web/**/*.ts'] },
        test: {
          name: 'browser',
          include: ['web/**/*.browser.spec.ts'],
          setupFiles: 'web/testing.ts',
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['e2e/**/*.spec.ts'],
          globalSetup: 'e2e/build.ts',
          testTimeout: 300_000,
        },
      },
    ],
  },
});
