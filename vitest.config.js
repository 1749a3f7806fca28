import { join } from 'node:path';
import angular from '@analogjs/vite-plugin-angular';
import { defineConfig } from 'vitest/config';

// Tests over real processes share a busy machine there. The report marks each test that needed its second try.
const retry = process.env.CI ? 1 : 0;

// Newer versions of Node.js have a `localStorage` of their own, which is empty and would hide jsdom's.
const hasOwnStorage = process.allowedNodeEnvironmentFlags.has('--experimental-webstorage');
const execArgv = hasOwnStorage ? ['--no-experimental-webstorage'] : [];

export default defineConfig({
  cacheDir: '.cache/vitest',
  test: {
    reporters: ['default', './scripts/summary-reporter.js'],
    // A test in `test/` runs a whole browser beside its worker.
    maxWorkers: '50%',
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,service,scripts}/**/*.test.ts'],
          exclude: ['src/{pages,agent}/**'],
          css: { include: [/\?raw$/] },
        },
      },
      {
        plugins: [angular({ tsconfig: join(import.meta.dirname, 'src/pages/tsconfig.json'), jit: false })],
        oxc: { include: /src\/(shared|kit|agent)\/.*\.tsx?$/ },
        test: {
          name: 'pages',
          include: ['src/pages/**/*.test.ts'],
          environment: 'jsdom',
          pool: 'forks',
          execArgv,
          globals: true,
          setupFiles: ['src/pages/testing/setup.ts'],
          testTimeout: 20_000,
        },
      },
      {
        test: {
          name: 'agent',
          include: ['src/agent/**/*.test.ts', 'src/**/*.test.tsx'],
          environment: 'jsdom',
          execArgv,
          // The local service answers only the application's pages.
          environmentOptions: { jsdom: { url: 'https://app.kessa.invalid/' } },
          setupFiles: ['src/agent/testing/web-socket.ts', 'src/agent/testing/resize-observer.ts'],
          globals: true,
          retry,
          testTimeout: 30_000,
          hookTimeout: 30_000,
          expect: { poll: { timeout: 10_000 } },
        },
      },
      {
        test: {
          name: 'browser',
          include: ['test/**/*.test.ts'],
          retry,
          testTimeout: 150_000,
          hookTimeout: 90_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
});
