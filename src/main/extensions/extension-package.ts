/*
 * Reads an extension's configuration, decides whether it may be loaded, and loads its module. The
 * configuration stays of unknown type until the assertion has passed, and only then can it be
 * handed to the loader. The loader checks paths before any of the module's code runs, and the
 * module's shape afterwards.
 */
import { createRequire } from 'node:module';
import { isAbsolute, join, relative, resolve, sep } from 'node:path';
import { app } from '#shell';
import { ownPath } from '#shell/ownership';
import type { UrlProcessor } from '../links/protocol-service';

export interface ExtensionConfiguration {
  name: string;
  entryPath: string;
  version: string;
  enabled: boolean;
  shellVersion: string;
}

export interface ExtensionModule {
  name?: string;
  initialize(context: { registerUrlProcessorHandler(handler: UrlProcessor): void }): unknown;
  dispose(): unknown;
}

const requiredKeys = ['name', 'entryPath', 'version', 'enabled', 'shellVersion'];

/** The module loader reads each file once in a process. */
export function readConfig(extensionFolder: string): unknown {
  const file = join(extensionFolder, 'config.json');
  return createRequire(file)(file);
}

export function assertLoadable(content: unknown): asserts content is ExtensionConfiguration {
  // This proves only that the keys are present, not that their values have the declared types.
  if (typeof content !== 'object' || content === null || !requiredKeys.every((key) => key in content)) {
    throw new Error('Invalid extension configuration');
  }
  const { name, enabled, shellVersion } = content as ExtensionConfiguration;
  if (enabled !== true) throw new Error(`Extension ${name} is not enabled`);
  // The versions must be equal as text; no range is understood, so "1.2" does not match "1.2.0".
  if (shellVersion !== app.shellVersion) {
    throw new Error(
      `Extension ${name} supports a different version of the desktop shell: ${shellVersion}, not ${app.shellVersion}`,
    );
  }
}

/** Runs the module's code, unless the configuration or the package search leads out of the extensions folder. */
export function loadModule(extensionsFolder: string, { name, entryPath }: ExtensionConfiguration): ExtensionModule {
  // An absolute entryPath would replace the folder here, and one such as "../x" would climb out of
  // it.
  const start = resolve(extensionsFolder, entryPath);
  if (!contains(extensionsFolder, start)) {
    throw new Error(`The entryPath of extension ${name} lies outside the extensions folder`);
  }
  const load = createRequire(start);
  // The search for the package starts beside the entry path and climbs through the parent folders'
  // node_modules, so it can end outside even when the start lies inside.
  const file = load.resolve(name);
  // A built-in module such as "fs" resolves to its bare name, which the test for an absolute path
  // turns away.
  if (!isAbsolute(file) || !contains(ownPath(extensionsFolder), file)) {
    throw new Error(`The module of extension ${name} lies outside the extensions folder`);
  }
  // The loader caches modules, so loading an extension again yields the same object with the state
  // it had.
  const module = load(file);
  if (typeof module?.initialize !== 'function' || typeof module.dispose !== 'function') {
    throw new Error('Aborting init: Invalid extension');
  }
  return module;
}

function contains(folder: string, path: string): boolean {
  // From "/a/b", the path "/a/c" gives "../c" and is outside, while "/a/b/..c" gives "..c" and is
  // inside, which is why the whole first segment is compared. Between two Windows drives the
  // result is an absolute path. The folder itself gives an empty way and counts as inside.
  const way = relative(folder, path);
  return way.split(sep)[0] !== '..' && !isAbsolute(way);
}
