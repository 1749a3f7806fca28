import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, vi } from 'vitest';
import { applicationFolder } from '../../scripts/targets.js';
import type { HostPreloadedApi } from '../../src/shared/channels/preloaded-api';
import type { Rectangle } from '../../src/shell/api/geometry';
import { type LaunchOptions, RunningApplication } from './application';
import { Home } from './home';

export interface ProductOptions extends LaunchOptions {
  /** Settings of an earlier run, as the texts that are stored. */
  stored?: Record<string, string>;
}

/** What the shell reports of a window. */
export interface WindowReport {
  id: number;
  nativeId: number;
  pageId: number;
  url: string;
  bounds: Rectangle;
  visible: boolean;
  focused: boolean;
  minimized: boolean;
  maximized: boolean;
  skipTaskbar: boolean;
  flashing: boolean;
  overlayIcon?: { image: string; description: string };
}

const userDataOf = (home: Home) => join(home.config, 'Orvane Kessa');

/** Starts the product inside a test, and waits until its main window's page has loaded. */
export async function startProduct(options: ProductOptions = {}): Promise<RunningProduct> {
  const product = launchProduct(options);
  await product.hostPage();
  return product;
}

/** Doesn't wait: for starts that are meant to fail or to hand over. */
export function launchProduct({ stored, home = new Home(), ...options }: ProductOptions = {}): RunningProduct {
  if (stored) {
    mkdirSync(userDataOf(home), { recursive: true });
    writeFileSync(join(userDataOf(home), 'storage'), JSON.stringify(Object.entries(stored)));
  }
  return new RunningProduct({ ...options, home });
}

export class RunningProduct extends RunningApplication {
  readonly userData = userDataOf(this.home);

  async hostPage(): Promise<Page> {
    const page = await this.page('/host/');
    await page.waitForLoadState();
    return page;
  }

  /** Runs a function in the host page, with the page's bridge object. It can use nothing of the test but `argument`. */
  async inHost<Result, Argument = undefined>(
    action: (api: HostPreloadedApi, argument: Argument) => Result,
    argument?: Argument,
  ): Promise<Awaited<Result>> {
    const page = await this.hostPage();
    return page.evaluate<Awaited<Result>>(`(${action})(preloadedApi, ${JSON.stringify(argument)})`);
  }

  /** Sends as the host page, whether or not the arguments fit the channel. */
  send(channel: string, ...args: unknown[]): Promise<void> {
    return this.inHost(
      ({ ipcRenderer }, message) => Reflect.apply(ipcRenderer.send, ipcRenderer, message),
      [channel, ...args],
    );
  }

  /** Sends a record on the app notification bus. */
  notify(type: string, payload?: unknown): Promise<void> {
    return this.send('notifications:app-notification', { type, payload });
  }

  /** Waits until the native window exists. */
  mainWindow(): Promise<WindowReport> {
    const find = async () => (await this.get<WindowReport[]>('windows')).find(({ url }) => url.includes('/host/'));
    return vi.waitUntil(find, { timeout: 45_000, interval: 25 });
  }

  /** The daily log files so far, of all runs of this user. */
  log(): string {
    const folder = join(this.userData, 'logs');
    const files = existsSync(folder) ? readdirSync(folder).filter((name) => name.startsWith('log-')) : [];
    return files.map((name) => readFileSync(join(folder, name), 'utf8')).join('');
  }

  /** The settings as they are on disk. */
  stored(): Record<string, string> {
    const file = join(this.userData, 'storage');
    return existsSync(file) ? Object.fromEntries(JSON.parse(readFileSync(file, 'utf8'))) : {};
  }
}

/** Copies the built product into a folder, for a test that changes its files. @returns The application folder. */
export function copyProduct(folder: string): string {
  cpSync(applicationFolder, join(folder, 'app'), { recursive: true, filter: (path) => !path.endsWith('.map') });
  for (const name of ['service', 'deployments', 'build'])
    symlinkSync(join(applicationFolder, '..', name), join(folder, name));
  return join(folder, 'app');
}

/**
 * The built product with an empty host page, for the tests of one file: there the test alone speaks for the page, and
 * no sign-in takes the main window's place.
 * @returns The main script, for `startProduct({ program })`.
 */
export function useEmptyHostPage(): string {
  const folder = mkdtempSync(join(tmpdir(), 'kessa-product-'));
  beforeAll(() => {
    copyProduct(folder);
    mkdirSync(join(folder, 'app/host'), { recursive: true });
    writeFileSync(join(folder, 'app/host/index.html'), '<!doctype html><title>Empty host</title><body>');
  });
  afterAll(() => rmSync(folder, { recursive: true, force: true }));
  return join(folder, 'app/main.js');
}
