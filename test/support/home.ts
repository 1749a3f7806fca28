import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { onTestFinished, vi } from 'vitest';

const inherited = Object.entries(process.env).filter(([name]) => !/^(XDG_|(WAYLAND_)?DISPLAY$|LC_|LANG)/.test(name));

/** A user of one test: folders of their own, and an `xdg-open` that only records. Nothing they start outlives it. */
export class Home {
  readonly path = mkdtempSync(join(tmpdir(), 'kessa-'));
  /** Holds the default user-data folder, `autostart` and `mimeapps.list`. */
  readonly config = join(this.path, 'config');
  readonly data = join(this.path, 'data');
  readonly temp = join(this.path, 'tmp');
  readonly env: NodeJS.ProcessEnv = {
    ...Object.fromEntries(inherited),
    HOME: this.path,
    XDG_CONFIG_HOME: this.config,
    XDG_DATA_HOME: this.data,
    TMPDIR: this.temp,
    PATH: join(this.path, 'bin') + delimiter + process.env.PATH,
    LANG: 'en_US.UTF-8',
    DBUS_SESSION_BUS_ADDRESS: 'disabled:',
    NODE_OPTIONS: `--import=${new URL('./loopback-dns.js', import.meta.url)}`,
  };

  constructor() {
    for (const folder of [this.config, this.data, this.temp, join(this.path, 'bin')]) mkdirSync(folder);
    writeFileSync(join(this.path, 'bin/xdg-open'), `#!/bin/sh\nprintf '%s\\n' "$*" >> "$HOME/opened"\n`, {
      mode: 0o755,
    });
    onTestFinished(() => this.remove());
  }

  /** What was handed to the system's browser or file manager. */
  opened(): string[] {
    const record = join(this.path, 'opened');
    return existsSync(record) ? readFileSync(record, 'utf8').split('\n').slice(0, -1) : [];
  }

  /** Decides what the application's internet check finds, once its last result has expired. At first it is online. */
  setOnline(online: boolean): void {
    const marker = join(this.path, 'offline');
    if (online) rmSync(marker, { force: true });
    else writeFileSync(marker, '');
  }

  /** Everything that runs as this user, also what was started detached. */
  processes(): { pid: number; command: string }[] {
    return readdirSync('/proc')
      .filter((name) => /^\d+$/.test(name))
      .flatMap((pid) => {
        try {
          const command = readFileSync(`/proc/${pid}/cmdline`, 'utf8').replaceAll('\0', ' ');
          // The browser's processes write their titles over their environment, but name the profile.
          const ours =
            command.includes(`${this.path}/`) ||
            readFileSync(`/proc/${pid}/environ`, 'utf8').includes(`HOME=${this.path}\0`);
          return ours ? [{ pid: Number(pid), command }] : [];
        } catch {
          return [];
        }
      });
  }

  private async remove(): Promise<void> {
    await vi.waitUntil(() => this.processes().filter(({ pid }) => kill(pid)).length === 0, { timeout: 20_000 });
    rmSync(this.path, { recursive: true, force: true, maxRetries: 5 });
  }
}

function kill(pid: number): boolean {
  try {
    return process.kill(pid, 'SIGKILL');
  } catch {
    return false;
  }
}
