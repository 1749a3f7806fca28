import { cpSync, existsSync, mkdirSync, realpathSync, rmSync } from 'node:fs';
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

/** All that we write for links. What the user has made of the file looks different. */
const linksEntry = /^\[Desktop Entry\]\nType=.*\nName=.*\nExec=.*\nNoDisplay=true\nMimeType=.*;\n$/;

/** The files through which the desktop starts this application: for a link, and at login. */
export class DesktopEntries {
  private readonly fileName: string;
  /** GNOME gives a window the icon of the entry that is named like it, in place of its own with the badge. */
  private readonly linksFileName: string;

  /** @param command What starts this program on this user-data folder. */
  constructor(
    private readonly name: string,
    private readonly command: readonly string[],
  ) {
    this.fileName = `${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}.desktop`;
    this.linksFileName = `links-${this.fileName}`;
  }

  claimScheme(scheme: string): void {
    this.renameFormerEntry();
    const type = `x-scheme-handler/${scheme}`;
    const file = join(dataHome(), 'applications', this.linksFileName);
    const earlier = /^MimeType=(.*);$/m.exec(readIfThere(file) ?? '')?.[1]?.split(';') ?? [];
    const types = [...new Set([...earlier, type])].join(';');
    write(file, `${this.entry([])} %u\nNoDisplay=true\nMimeType=${types};\n`);

    const list = join(configHome(), 'mimeapps.list');
    write(list, withDefaultApplication(readIfThere(list) ?? '', type, this.linksFileName));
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

  /** Earlier versions named it like the windows. At any moment links find one of the two. */
  private renameFormerEntry(): void {
    const { fileName, linksFileName } = this;
    const folder = join(dataHome(), 'applications');
    const [former, file] = [join(folder, fileName), join(folder, linksFileName)];
    if (!linksEntry.test(readIfThere(former) ?? '')) return;
    if (!existsSync(file)) cpSync(former, file, { verbatimSymlinks: true });
    const list = join(configHome(), 'mimeapps.list');
    const renamed = (word: string) => (word === fileName ? linksFileName : word);
    write(list, (readIfThere(list) ?? '').replace(/[^=;\n]+/g, renamed));
    rmSync(former);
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
