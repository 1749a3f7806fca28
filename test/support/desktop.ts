import { type ChildProcess, execFile, spawn } from 'node:child_process';
import { on, once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { promisify } from 'node:util';
import { afterAll, beforeAll, vi } from 'vitest';

type WindowManager = 'openbox' | 'xfwm4';

/** A private X display of 1600 × 1000 pixels with a window manager, for the tests of one file. */
export function useDesktop(manager?: WindowManager): TestDesktop {
  const desktop = new TestDesktop(manager);
  beforeAll(() => desktop.start());
  afterAll(() => desktop.stop());
  return desktop;
}

export class TestDesktop {
  /** The value for DISPLAY. */
  display = '';
  private readonly processes: ChildProcess[] = [];
  private settings?: string;

  constructor(private readonly manager: WindowManager = 'openbox') {}

  async start(): Promise<void> {
    // "-r": on a busy machine a key that is pressed and released at once can last long enough to repeat.
    const options = ['-displayfd', '3', '-screen', '0', '1600x1000x24', '-nolisten', 'tcp', '-noreset', '-r'];
    const server = spawn('Xvfb', options, { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] });
    this.processes.push(server);
    const [number] = await once(server.stdio[3] as Readable, 'data');
    this.display = `:${String(number).trim()}`;

    await this[this.manager]();
  }

  stop(): void {
    for (const child of this.processes) child.kill();
    if (this.settings) rmSync(this.settings, { recursive: true, force: true, maxRetries: 5 });
  }

  private async openbox(): Promise<void> {
    // The window manager announces itself well before it listens; its start-up command runs once it does.
    const manager = spawn('openbox', ['--sm-disable', '--startup', 'echo ready'], {
      env: this.env,
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    this.processes.push(manager);
    // It crashes now and then when a window comes back. That may fail one test, but not those after it.
    manager.on('exit', (_code, signal) => signal === 'SIGABRT' && void this.openbox());
    for await (const [text] of on(manager.stdout, 'data')) if (String(text).includes('ready')) break;
  }

  /** Xfce's, where a window that is dragged to an edge snaps to it. It ends with the display. */
  private async xfwm4(): Promise<void> {
    const noWrapping = 'xfconf-query -c xfwm4 -p /general/wrap_windows -n -t bool -s false';
    this.settings = mkdtempSync(join(tmpdir(), 'kessa-xfwm4-'));
    spawn('dbus-run-session', ['sh', '-c', `${noWrapping}; exec xfwm4 --compositor=off`], {
      env: { ...this.env, XDG_CONFIG_HOME: this.settings },
      stdio: 'ignore',
    });
    await vi.waitUntil(async () => /window id/.test(await this.run('xprop', '-root', '_NET_SUPPORTING_WM_CHECK')), {
      timeout: 45_000,
    });
  }

  /** Runs an X program, such as `xdotool` or `xprop`, and gives its output. */
  async run(program: string, ...args: (string | number)[]): Promise<string> {
    const { stdout } = await promisify(execFile)(program, args.map(String), { env: this.env });
    return stdout.trim();
  }

  /** What the X server knows of a window, by the `nativeId` that the shell reports for it. */
  async window(nativeId: number) {
    const [info, properties, focus] = await Promise.all([
      this.run('xwininfo', '-id', nativeId, '-stats', '-shape'),
      this.run('xprop', '-id', nativeId, '_NET_WM_STATE', '_NET_FRAME_EXTENTS'),
      this.run('xdotool', 'getwindowfocus', '-f'),
    ]);
    const number = (label: string) => Number(new RegExp(`${label}: +(-?\\d+)`).exec(info)?.[1]);
    return {
      bounds: {
        x: number('Absolute upper-left X'),
        y: number('Absolute upper-left Y'),
        width: number('Width'),
        height: number('Height'),
      },
      onScreen: info.includes('IsViewable'),
      focused: Number(focus) === nativeId,
      framed: /_NET_FRAME_EXTENTS.*[1-9]/.test(properties),
      /** Such as "ABOVE" and "SKIP_TASKBAR". */
      states: [...properties.matchAll(/_NET_WM_STATE_(\w+)/g)].map(([, state]) => state),
      /** The extent of a window that is cut, as "WIDTHxHEIGHT+X+Y". */
      shape: /Window shape extents: +(\S+)/.exec(info)?.[1],
    };
  }

  private get env(): NodeJS.ProcessEnv {
    return { ...process.env, DISPLAY: this.display };
  }
}
