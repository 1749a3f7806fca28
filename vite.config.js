import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import angular from '@analogjs/vite-plugin-angular';
import { defineConfig } from 'vite';

const pages = join(import.meta.dirname, 'src/pages');

/**
 * A page whose first script loads the application on demand gets both at once, instead of one after the other.
 * @type {import('vite').Plugin}
 */
const preloadApplication = {
  name: 'preload-application',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { bundle = {}, chunk }) {
      /** @param {string} file @returns {string[]} */
      const withImports = (file) => {
        const part = bundle[file];
        return [file, ...(part?.type === 'chunk' ? part.imports : [])];
      };
      const present = chunk ? withImports(chunk.fileName) : [];
      const files = new Set(chunk?.dynamicImports.flatMap(withImports).filter((file) => !present.includes(file)));
      return [...files].map((file) => ({
        tag: 'link',
        attrs: { rel: 'modulepreload', crossorigin: true, href: `/${file}` },
        injectTo: 'head',
      }));
    },
  },
};

export default defineConfig({
  root: pages,
  cacheDir: join(import.meta.dirname, '.cache/vite'),
  plugins: [angular({ tsconfig: join(pages, 'tsconfig.build.json') }), preloadApplication],
  oxc: { include: /src\/(shared|kit|agent)\/.*\.tsx?$/ },
  build: {
    outDir: join(import.meta.dirname, 'dist/app'),
    emptyOutDir: false,
    target: 'esnext',
    modulePreload: { polyfill: false },
    reportCompressedSize: false,
    // The agent application is one chunk, read from disk and only by agents.
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      // "use client" in React libraries is meant for servers.
      onLog: (level, log, pass) => (log.code === 'MODULE_LEVEL_DIRECTIVE' ? undefined : pass(level, log)),
      checks: { pluginTimings: false },
      input: readdirSync(pages)
        .map((folder) => join(pages, folder, 'index.html'))
        .filter((page) => existsSync(page)),
    },
  },
});
