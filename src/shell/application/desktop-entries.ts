import { existsSync, mkdirSync, realpathSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { replaceFileSync } from '../files/replace-file';
import { configHome, dataHome, readIfThere } from './folders';

/** One argument of an `Exec` line. Quoting comes first, then the escapes of every value in a desktop entry. */
function execArgument(argument: string): string {
  const quoted = /^[\w@%+=:,./-]+$/.test(argument) ? argument : `"${argument.replace(/["`$\\]/g, '\\$&')}"`;
  return quoted.replaceAll('\\', '\\\\').replaceAll('\n', '\\n').replaceAll('\r', '\\r').replaceAll('%', '%%');
}

function write(file: string, text: string): void {
  if (readIfThere(file) === text) return;
  mkdirSync(dirname(file), { recursive: true });
  // The user may keep the file elsewhere, behind a link.
  replaceFileSync(existsSync(file) ? realpathSync(file) : file, text);
}

/** The files through which the desktop starts this application: for a link, and at login. */
export class DesktopEntries {
  private readonly fileName: string;

  /** @param command What starts this program on this user-data folder. */
  constructor(
    private readonly name: string,
    private readonly command: readonly string[],
  ) {
    this.fileName = `${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}.desktop`;
  }

  claimScheme(scheme: string): void {
    const type = `x-scheme-handler/${scheme}`;
    const file = join(dataHome(), 'applications', this.fileName);
    const earlier = /^MimeType=(.*);$/m.exec(readIfThere(file) ?? '')?.[1]?.split(';') ?? [];
    const types = [...new Set([...earlier, type])].join(';');
    write(file, `${this.entry([])} %u\nNoDisplay=true\nMimeType=${types};\n`);

    const list = join(configHome(), 'mimeapps.list');
    write(list, withDefaultApplication(readIfThere(list) ?? '', type, this.fileName));
  }

  /** Undefined when there is no entry; false when the user has switched it off in the desktop's settings. */
  startsAtLogin(): boolean | undefined {
    const entry = readIfThere(this.autostartFile);
    return entry === undefined ? undefined : !/^(Hidden=true|X-GNOME-Autostart-enabled=false)$/m.test(entry);
  }

  setStartAtLogin(flag: boolean, args: readonly string[]): void {
    if (flag) write(this.autostartFile, `${this.entry(args)}\n`);
    else rmSync(this.autostartFile, { force: true });
  }

  private get autostartFile(): string {
    return join(configHome(), 'autostart', this.fileName);
  }

  private entry(args: readonly string[]): string {
    const exec = [...this.command, ...args].map(execArgument).join(' ');
    return `[Desktop Entry]\nType=Application\nName=${this.name}\nExec=${exec}`;
  }
}

/** The text of a `mimeapps.list` with one default replaced, and all else of the user's kept. */
function withDefaultApplication(list: string, type: string, entry: string): string {
  const heading = '[Default Applications]';
  const sections = list ? list.trimEnd().split(/\n(?=\[)/) : [];
  if (!sections.some((section) => section.startsWith(heading))) sections.push(heading);
  const changed = sections.map((section) => {
    if (!section.startsWith(heading)) return section;
    const lines = section.split('\n');
    const index = lines.findIndex((line) => line.startsWith(`${type}=`));
    return lines.toSpliced(Math.max(index, 1), index < 0 ? 0 : 1, `${type}=${entry}`).join('\n');
  });
  return `${changed.join('\n')}\n`;
}
