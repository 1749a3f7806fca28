import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, succeedsSlowly } from './process.js';

export const applicationFolder = join(root, 'dist/app');

const everyTargetReads = ['package.json', 'package-lock.json', 'scripts', 'src/shared'];

// Loaded on demand: its package may have been installed only a moment ago.
const bundler = () => import('./bundle.js');

const targets = {
  main: {
    sources: ['src/main', 'src/shell'],
    async build() {
      const { bundleForNode } = await bundler();
      for (const part of existsSync(applicationFolder) ? readdirSync(applicationFolder) : []) {
        if (part.startsWith('main-')) rmSync(join(applicationFolder, part));
      }
      await bundleForNode({
        entryPoints: { main: 'src/main/launcher.ts', 'network.thread': 'src/main/threads/network.thread.ts' },
        outdir: applicationFolder,
      });
      // Split, so that the start doesn't read the telemetry SDKs.
      await bundleForNode({
        entryPoints: { application: 'src/main/main.ts' },
        outdir: applicationFolder,
        splitting: true,
        chunkNames: 'main-[name]-[hash]',
      });
      const { name, productName, version } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
      const manifest = { name, productName, version, type: 'module', main: 'main.js' };
      writeFileSync(join(applicationFolder, 'package.json'), JSON.stringify(manifest, null, 2));
    },
  },
  addons: {
    sources: [],
    async build() {
      // Where the bundled ZeroMQ binding looks for its native part: in "../build" from the application and the service.
      const [source, target] = [join(root, 'node_modules/zeromq/build'), join(root, 'dist/build')];
      /** @type {[description: string, path: string][]} */
      const addons = Object.entries(JSON.parse(readFileSync(join(source, 'manifest.json'), 'utf8')));
      const fitting = addons.filter(([description]) => {
        const { os, arch } = JSON.parse(description);
        return os === process.platform && arch === process.arch;
      });
      rmSync(target, { recursive: true, force: true });
      mkdirSync(target);
      for (const [, path] of fitting) cpSync(join(source, path), join(target, path));
      writeFileSync(join(target, 'manifest.json'), JSON.stringify(Object.fromEntries(fitting)));
    },
  },
  deployments: {
    sources: ['deployments'],
    async build() {
      // Beside the application folder, not in it: pages can fetch that folder's files.
      const folder = join(applicationFolder, '../deployments');
      rmSync(folder, { recursive: true, force: true });
      cpSync(join(root, 'deployments'), folder, { recursive: true });
    },
  },
  service: {
    sources: ['service', 'src/shell/files', 'src/kit', 'src/agent', 'deployments'],
    async build() {
      const { bundleForNode, bundlePageAssets, bundleWebApplication } = await bundler();
      // Not emptied first: a running service may still load the parts of its own build.
      const outdir = join(root, 'dist/service');
      // Split, so that the port is bound before the server's packages load.
      await bundleForNode({ entryPoints: ['service/main.ts', 'service/control.ts'], outdir, splitting: true });
      const programs = ['service/office/office-server.ts', 'service/updates/package.ts'];
      await bundleForNode({ entryPoints: programs, outdir, entryNames: '[name]' });
      await bundlePageAssets(
        [
          'service/pages/pages.css',
          'service/contact-center/monitoring/assist-script.js',
          'service/controls/control-page.js',
          'service/connection-check/connection-check.js',
          'service/contact-center/plain-page/agent-page.css',
          'service/portal/portal-script.js',
          'service/meetings/meetings.css',
          'service/meetings/meeting-script/meeting.js',
          'service/meetings/transcript-script.js',
        ],
        join(outdir, 'assets'),
      );
      await bundleWebApplication('src/agent/plain-page/main.tsx', join(outdir, 'agent-page'));
      cpSync(join(root, 'src/shared/translations'), join(outdir, 'translations'), {
        recursive: true,
        filter: (path) => !path.endsWith('.ts'),
      });
    },
  },
  bridges: {
    sources: ['src/bridges', 'src/shell'],
    async build() {
      const { bundleBridges, bundlePageFunction } = await bundler();
      await bundleBridges(join(root, 'src/bridges'), applicationFolder);
      const glues = join(applicationFolder, 'virtual-desktop');
      await bundlePageFunction('src/bridges/virtual-desktop/citrix-glue.ts', 'initializeCitrix', glues);
      await bundlePageFunction('src/bridges/virtual-desktop/vmware-glue.ts', 'initializeVMware', glues);
    },
  },
  pages: {
    sources: ['src/pages', 'src/kit', 'src/agent', 'src/shell/bridge/canvas.ts', 'vite.config.js'],
    async build() {
      rmSync(join(applicationFolder, 'assets'), { recursive: true, force: true });
      const vite = ['node_modules/vite/bin/vite.js', 'build', '--logLevel=warn'];
      if (!(await succeedsSlowly(process.execPath, vite))) process.exit(1);
      const translations = join(root, 'src/shared/translations');
      cpSync(join(translations, 'host'), join(applicationFolder, 'assets/i18n'), { recursive: true });
      cpSync(join(translations, 'strell'), join(applicationFolder, 'assets/i18n/strell'), { recursive: true });
    },
  },
};

/** When a file, or anything in a folder, last changed. A removed file shows in its folder's time. @param {string} path @returns {number} */
function lastChange(path) {
  const stats = statSync(path, { throwIfNoEntry: false });
  if (!stats?.isDirectory()) return stats?.mtimeMs ?? 0;
  const entries = readdirSync(path).filter((name) => !/\.test\.tsx?$/.test(name));
  return Math.max(stats.mtimeMs, ...entries.map((name) => lastChange(join(path, name))));
}

/** Builds what is older than its sources. @param {string[]} only The targets to look at; all when empty. */
export async function buildOutdated(only = []) {
  const stamps = join(root, 'dist/stamps');
  mkdirSync(stamps, { recursive: true });
  for (const [name, { sources, build }] of Object.entries(targets)) {
    if (only.length > 0 && !only.includes(name)) continue;
    const stamp = join(stamps, name);
    const changed = String(Math.max(...[...everyTargetReads, ...sources].map((path) => lastChange(join(root, path)))));
    if (existsSync(stamp) && readFileSync(stamp, 'utf8') === changed) continue;

    console.log(`Building ${name}…`);
    rmSync(stamp, { force: true });
    await build();
    writeFileSync(stamp, changed);
  }
}
