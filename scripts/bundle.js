import { readdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { build } from 'esbuild';
import { root } from './process.js';

/**
 * An import that ends in "?raw" gives the text of a script for pages, bundled. Vite knows the suffix too, so unit
 * tests can load a module that has such an import.
 * @type {import('esbuild').Plugin}
 */
const scriptsAsText = {
  name: 'scripts-as-text',
  setup({ onLoad }) {
    onLoad({ filter: /\.ts$/ }, async ({ path, suffix }) => {
      if (suffix !== '?raw') return undefined;
      const { outputFiles } = await build({ entryPoints: [path], bundle: true, write: false, logLevel: 'silent' });
      return { contents: outputFiles[0]?.text, loader: 'text' };
    });
  },
};

/**
 * The package loads its many extensions on demand. Those that no one asks for would be a third of the program.
 * @type {import('esbuild').Plugin}
 */
const usedPartOfX11 = {
  name: 'used-part-of-x11',
  setup({ onResolve }) {
    onResolve({ filter: /^\.\/(xserver|keysyms|ext\/.+)$/ }, ({ path, importer }) => {
      const isUnused = dirname(importer).endsWith('/x11/lib') && !/(shape|composite|record|render)$/.test(path);
      return isUnused ? { path, external: true } : undefined;
    });
  },
};

/**
 * Bundles programs for Node.js. One file starts much faster than the hundreds that its packages consist of.
 * @param {import('esbuild').BuildOptions} options
 */
export function bundleForNode(options) {
  return build({
    absWorkingDir: root,
    bundle: true,
    platform: 'node',
    format: 'esm',
    target: 'node20',
    sourcemap: 'linked',
    plugins: [scriptsAsText, usedPartOfX11],
    // For Node.js the package names its CommonJS form, which can't be cut to what is used.
    alias: { rxjs: join(root, 'node_modules/rxjs/dist/esm/index.js') },
    logLevel: 'error',
    // CommonJS packages ask for their file's name, and for Node's own modules with `require`.
    define: { __filename: 'import.meta.filename', __dirname: 'import.meta.dirname' },
    banner: {
      js: "import { createRequire as createBundleRequire } from 'node:module'; const require = createBundleRequire(import.meta.url);",
    },
    ...options,
  });
}

/**
 * Bundles every `preload-*.ts` of a folder as a bridge script.
 * @param {string} folder @param {string} outdir
 */
export function bundleBridges(folder, outdir) {
  return build({
    entryPoints: readdirSync(folder)
      .filter((name) => /^preload-[^.]+\.ts$/.test(name))
      .map((name) => join(folder, name)),
    outdir,
    bundle: true,
    format: 'iife',
    logLevel: 'error',
  });
}

/**
 * Bundles style sheets and scripts for plain web pages into one flat folder, with the pictures and fonts they name.
 * @param {string[]} entryPoints @param {string} outdir
 */
export function bundlePageAssets(entryPoints, outdir) {
  return build({
    absWorkingDir: root,
    entryPoints,
    outdir,
    bundle: true,
    entryNames: '[name]',
    assetNames: '[name]',
    loader: { '.svg': 'file', '.woff2': 'file' },
    logLevel: 'error',
  });
}

/**
 * Bundles a page's modules, with those that it loads on demand apart.
 * @param {string} entryPoint @param {string} outdir
 */
export function bundleWebApplication(entryPoint, outdir) {
  return build({
    absWorkingDir: root,
    entryPoints: [entryPoint],
    outdir,
    bundle: true,
    splitting: true,
    format: 'esm',
    // Also chooses React's production build.
    minify: true,
    logLevel: 'error',
  });
}

/**
 * Bundles a module's function with all that it imports nested inside it, so that its source text can be run in a page.
 * @param {string} entryPoint @param {string} name @param {string} outdir
 */
export function bundlePageFunction(entryPoint, name, outdir) {
  return build({
    absWorkingDir: root,
    entryPoints: [entryPoint],
    outdir,
    bundle: true,
    format: 'iife',
    globalName: 'bundled',
    banner: { js: `export function ${name}() {` },
    footer: { js: `return bundled.${name}(...arguments);\n}` },
    logLevel: 'error',
  });
}
