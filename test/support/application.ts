import { type ChildProcess, spawn } from 'node:child_process';
import { join } from 'node:path';
import { type BrowserContext, chromium, type Page } from 'playwright-core';
import { onTestFailed, vi } from 'vitest';
import { applicationFolder } from '../../scripts/targets.js';
import type { TestReply, TestRequest } from '../../src/shell/test-channel';
import type { TestDesktop } from './desktop';
import { Home } from './home';

export interface LaunchOptions {
  /** The main script; by default the built product. */
  program?: string;
  args?: string[];
  env?: NodeJS.ProcessEnv;
  /** That of an earlier start, to be the same user; by default a new one. */
  home?: Home;
  /** Without one, the windows run headless. */
  desktop?: TestDesktop;
}

const patience = { timeout: 45_000, interval: 25 };

/** Starts a program with `--shell-test`, inside a test. It and all that it starts end with the test. */
export function launch(options: LaunchOptions = {}): RunningApplication {
  return new RunningApplication(options);
}

export class RunningApplication {
  readonly home: Home;
  readonly process: ChildProcess;
  /** The exit code; null when a signal ended it. */
  readonly exited: Promise<number | null>;
  /** Standard output and error so far. */
  output = '';
  private readonly waiting = new Map<number | undefined, (reply: TestReply) => void>();
  private lastRequest = 0;
  private connected?: Promise<BrowserContext>;

  constructor({ program = join(applicationFolder, 'main.js'), args = [], env, home, desktop }: LaunchOptions) {
    this.home = home ?? new Home();
    this.process = spawn(process.execPath, [program, '--shell-test', ...args], {
      env: { ...this.home.env, DISPLAY: desktop?.display, ...env },
      stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    });
    for (const stream of [this.process.stdout, this.process.stderr]) {
      stream?.setEncoding('utf8').on('data', (text: string) => (this.output += text));
    }
    // The last output may be read in the same turn as the exit.
    this.exited = new Promise((resolve) => this.process.on('exit', (code) => setImmediate(resolve, code)));
    this.process.on('message', (reply: TestReply) => this.waiting.get(reply.id)?.(reply));
    this.process.on('disconnect', () => {
      for (const settle of this.waiting.values()) settle({ error: `The application has ended.\n${this.output}` });
    });
    onTestFailed(() => console.error(`Output of ${program}:\n${this.output}`));
  }

  /** Reads what the shell exposes under a name, such as "windows" or "tray"; undefined while there is none. */
  get<Value = unknown>(name: string): Promise<Value> {
    return this.request({ get: name }) as Promise<Value>;
  }

  set<Result = unknown>(name: string, value: unknown): Promise<Result> {
    return this.request({ set: name, value }) as Promise<Result>;
  }

  /** @returns False when a listener prevented the event. */
  raise(name: string, event: string, ...values: unknown[]): Promise<unknown> {
    return this.request({ raise: name, event, values });
  }

  /** Waits until the browser runs. After a relaunch, it is the new copy that answers. */
  async ready(): Promise<{ pid: number; userData: string; profile: string; debuggingPort: number }> {
    type Ready = Awaited<ReturnType<RunningApplication['ready']>>;
    return vi.waitUntil(() => this.get<Ready>('browser'), patience);
  }

  /** Playwright's view of all windows. */
  context(): Promise<BrowserContext> {
    this.connected ??= this.connect();
    return this.connected;
  }

  /** Waits for a window whose address contains the text or matches the pattern. */
  async page(address: string | RegExp): Promise<Page> {
    const context = await this.context();
    const fits = (url: string) => (typeof address === 'string' ? url.includes(address) : address.test(url));
    return vi.waitUntil(() => context.pages().find((page) => fits(page.url())), patience);
  }

  /** A regular quit. @returns The exit code. */
  quit(): Promise<number | null> {
    this.process.kill('SIGTERM');
    return this.exited;
  }

  private async connect(): Promise<BrowserContext> {
    const { debuggingPort } = await this.ready();
    const browser = await chromium.connectOverCDP(`http://127.0.0.1:${debuggingPort}`, { noDefaults: true });
    browser.on('disconnected', () => (this.connected = undefined));
    const [context] = browser.contexts() as [BrowserContext];
    // Without a listener, playwright would race the shell to answer the question before a window closes.
    context.on('dialog', () => {});
    return context;
  }

  private request(request: TestRequest): Promise<unknown> {
    const id = ++this.lastRequest;
    return new Promise((resolve, reject) => {
      const settle = (reply: TestReply) => {
        this.waiting.delete(id);
        if ('error' in reply) reject(new Error(reply.error));
        else resolve(reply.value);
      };
      this.waiting.set(id, settle);
      this.process.send({ ...request, id }, (error) => error && settle({ error: `${error.message}\n${this.output}` }));
    });
  }
}
