import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Protocol } from 'devtools-protocol';
import { type Connection, type Target, TargetClosedError } from './connection';
import { runScript } from './run-script';

const manifest = {
  manifest_version: 3,
  name: 'Desktop shell',
  version: '1',
  background: { service_worker: 'control.js' },
  permissions: ['system.display', 'idle', 'processes', 'declarativeNetRequest', 'privacy', 'desktopCapture'],
  host_permissions: ['<all_urls>'],
  web_accessible_resources: [{ resources: ['sync*'], matches: ['<all_urls>'] }],
};

/** Of an answer's body. The pages' messages share the pipe with it, and must not wait long. */
const pieceBytes = 256 * 1024;

export function writeControlExtension(folder: string): void {
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'manifest.json'), JSON.stringify(manifest));
  writeFileSync(join(folder, 'control.js'), '');
}

/** Resolves with the id of the first target that fits, among those that appear or change from now on. */
export function nextTarget(browser: Target, fits: (target: Protocol.Target.TargetInfo) => boolean): Promise<string> {
  return new Promise((resolve) => {
    const look = ({ targetInfo }: { targetInfo: Protocol.Target.TargetInfo }) => {
      if (!fits(targetInfo)) return;
      browser.off('Target.targetCreated', look).off('Target.targetInfoChanged', look);
      resolve(targetInfo.targetId);
    };
    browser.on('Target.targetCreated', look).on('Target.targetInfoChanged', look);
  });
}

/** Does what the protocol can't: windows without tabs, displays, idle state. Its worker lives while we are attached. */
export class ControlExtension {
  /** Resolves with a sentence for the user when the worker has ended, as it also does with the network process. */
  readonly lost: Promise<string>;
  private lastName = 0;

  private constructor(
    readonly id: string,
    private readonly worker: Target,
  ) {
    this.lost = new Promise((resolve) => {
      const report = () => resolve("The browser's control extension has ended, so no window can be opened.");
      worker.once('Inspector.targetCrashed', report).once('detached', report);
    });
  }

  static async load(connection: Connection, folder: string): Promise<ControlExtension> {
    const { browser } = connection;
    const workerId = nextTarget(browser, ({ url }) => /^chrome-extension:\/\/\w+\/control\.js$/.test(url));
    const [, { id }] = await Promise.all([
      browser.send('Target.setDiscoverTargets', { discover: true }),
      browser.send('Extensions.loadUnpacked', { path: folder }),
    ]);
    const extension = new ControlExtension(id, await connection.attach(await workerId));
    // The worker answers a moment before it has its interfaces, and nothing tells when they come.
    while (!(await extension.evaluate('!!globalThis.chrome?.windows'))) await delay(5);
    return extension;
  }

  /** Where pages send their synchronous queries: no content-security policy keeps them from it. */
  get queryUrl(): string {
    return `chrome-extension://${this.id}/sync`;
  }

  /** Runs an expression in the worker and gives its awaited value. */
  evaluate<Value>(expression: string): Promise<Value> {
    return runScript(this.worker, expression) as Promise<Value>;
  }

  /**
   * Like Node's own, but it knows the desktop's proxy, and trusts a company's certificates as the browser does.
   * @param answerLimitMs How long it may take until the answer begins.
   */
  async fetch(url: URL, headers: Record<string, string>, signal: AbortSignal, answerLimitMs?: number) {
    signal.throwIfAborted();
    const request = `request${++this.lastName}`;
    const end = () => void this.evaluate(`${request}.abort()`).catch(() => {});
    signal.addEventListener('abort', end);
    const limit = answerLimitMs && setTimeout(end, answerLimitMs);
    const options = JSON.stringify({ headers, credentials: 'omit', cache: 'no-store' });
    const answer = await this.evaluate<{ ok: boolean; status: number }>(`
      ${request} = new AbortController();
      fetch(${JSON.stringify(url)}, { ...${options}, signal: ${request}.signal }).then(({ ok, status, body }) => {
        ${request}.reader = body?.getReader({ mode: 'byob' });
        return { ok, status };
      })`).finally(() => clearTimeout(limit));
    const body = new ReadableStream<Uint8Array>({
      pull: async (controller) => {
        const piece = await this.evaluate<string | undefined>(
          `${request}.reader?.read(new Uint8Array(${pieceBytes})).then(({ value }) => value.toBase64())`,
        );
        if (piece) controller.enqueue(Buffer.from(piece, 'base64'));
        else controller.close();
      },
      cancel: end,
    });
    return { ...answer, body };
  }

  /** @param event Such as "chrome.system.display.onDisplayChanged". */
  async listen(event: string, listener: () => void): Promise<void> {
    const name = `notify${++this.lastName}`;
    this.worker.on('Runtime.bindingCalled', (call) => call.name === name && listener());
    await this.worker.send('Runtime.addBinding', { name });
    await this.evaluate(`${event}.addListener(() => ${name}(''))`);
  }
}

/** For work whose window, page or browser may end meanwhile, which is reported elsewhere. */
export function unlessClosed(error: unknown): undefined {
  if (!(error instanceof TargetClosedError)) throw error;
}
