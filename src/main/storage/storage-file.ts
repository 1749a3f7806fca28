import { readFile, rename, stat } from 'node:fs/promises';
import type { StorageEntry } from '#shared/channels/types';
import type { Logger } from '#shared/logging/prefixed-logger';
import { damagedName, replaceFile } from '#shell/replace-file';

function isEntry(entry: unknown): entry is StorageEntry {
  return Array.isArray(entry) && typeof entry[0] === 'string' && typeof entry[1] === 'string';
}

/** Like `JSON.parse`, but its error doesn't quote the text, which must stay out of the log. */
export function parseStored(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new SyntaxError('Not valid JSON');
  }
}

/** Changes whenever a file is replaced. Undefined: there is none. */
async function editionOf(path: string): Promise<string | undefined> {
  const { ino, mtimeMs } = await stat(path).catch(() => ({ ino: 0, mtimeMs: 0 }));
  return ino ? `${ino} ${mtimeMs}` : undefined;
}

/** The file behind the storage. It holds the old list or the new one whenever the process ends, never a part of one. */
export class StorageFile {
  /** The file holds something that wasn't read, which must not be overwritten. */
  private isDamaged = false;
  /** What the file was when we last read or wrote it. Another instance may have replaced it since. */
  private edition?: string;

  constructor(
    readonly path: string,
    private readonly logger: Logger,
  ) {}

  /** Never rejects: gives what can be read. */
  async read(): Promise<StorageEntry[]> {
    this.edition = await editionOf(this.path);
    const content = await readFile(this.path, 'utf8').catch((error: NodeJS.ErrnoException) => {
      this.logger.error('Failed reading from file storage', this.path, error);
      this.isDamaged = error.code !== 'ENOENT';
    });
    if (content === undefined) return [];

    let entries: StorageEntry[] = [];
    try {
      const list = parseStored(content) ?? [];
      if (!Array.isArray(list)) throw new TypeError('Not a list');
      entries = list.filter(isEntry);
      if (entries.length < list.length) throw new TypeError('Not every entry is a pair of texts');
    } catch (error) {
      this.logger.error('Failed parsing from file storage', this.path, error);
      this.isDamaged = true;
    }
    return entries;
  }

  /** What another instance has written. Undefined when that can't be read whole: then our next list replaces it. */
  async readAgain(): Promise<StorageEntry[] | undefined> {
    this.edition = await editionOf(this.path);
    try {
      const list = parseStored(await readFile(this.path, 'utf8'));
      return Array.isArray(list) && list.every(isEntry) ? list : undefined;
    } catch {
      return undefined;
    }
  }

  /** One call at a time. @returns False, and nothing is written, when another instance has: read that first. */
  write(entries: StorageEntry[]): Promise<boolean> {
    return replaceFile(this.path, JSON.stringify(entries), async (draft) => {
      const present = await editionOf(this.path);
      if (present && present !== this.edition) return false;
      await this.setAsideIfDamaged();
      this.edition = await editionOf(draft);
      return true;
    });
  }

  private async setAsideIfDamaged(): Promise<void> {
    if (!this.isDamaged) return;
    const keptAs = damagedName(this.path);
    try {
      await rename(this.path, keptAs);
      this.logger.warn('Kept the damaged file under another name', keptAs);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
    }
    this.isDamaged = false;
  }
}
