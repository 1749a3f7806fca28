/*
 * Keeps key-value settings in memory and writes them to one file. Setters don't touch the list:
 * they queue functions, which a timer applies together to give a new list. A single write loop
 * then brings the newest list to disk. Those functions are also kept until they are written, so
 * that they can be replayed on a list that another instance has saved. Call initialize before
 * anything is expected from reads, and dispose at the end, which writes what is still queued.
 */
import { join } from 'node:path';
import { BehaviorSubject, map, type Observable, take } from 'rxjs';
import {
  StorageQueries,
  storageClear,
  storageRemoveItem,
  storageSetItem,
  storageSetItems,
} from '#shared/channels/names';
import type { StorageEntry } from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { storageKeys } from '#shared/storage/storage-keys';
import { filterDefined } from '#shared/streams/filter-defined';
import { app } from '#shell';
import { channels } from '../messaging/channels';
import { parseStored, StorageFile } from './storage-file';

const fileName = 'storage';
const loggerPrefix = '(FileStorageService)';

/**
 * Has to return a new list and leave its argument alone: the write loop recognises a change by the
 * identity of the list, and the same function may run again on another list.
 */
type Change = (entries: StorageEntry[]) => StorageEntry[];

/**
 * Gives the log the keys only, because values may be private.
 */
function printStorageKeys(entries: StorageEntry[] = []): string {
  return entries.map(([key]) => key).join(';');
}

function withEntries(entries: StorageEntry[], added: StorageEntry[]): StorageEntry[] {
  const keys = new Set(added.map(([key]) => key));
  // A replaced key moves to the end: a=0, b=0 with a=1 added gives b=0, a=1.
  return [...entries.filter(([key]) => !keys.has(key)), ...added];
}

/**
 * The settings that outlive the process. Changes made in one turn of the event loop form a batch, which reads see
 * from the next timer turn on. Batches use no streams: they must still be written when a quit has ended those.
 */
export class FileStorageService {
  private readonly logger: Logger;
  private readonly file: StorageFile;
  private readonly current = new BehaviorSubject<StorageEntry[] | undefined>(undefined);
  /** Absent until the file has been read. */
  private entries?: StorageEntry[];
  /**
   * Changes that have been accepted, but not yet applied to the list.
   */
  private batch: Change[] = [];
  /** Changes of the current list that aren't on disk yet. */
  private unwritten: Change[] = [];
  private reading?: Promise<void>;
  /**
   * Set while the write loop runs, so that there is no second one beside it.
   */
  private writing?: Promise<void>;
  private isCompleted = false;

  /** The current list, once it has been read. */
  readonly storage$: Observable<StorageEntry[]> = this.current.pipe(filterDefined(), take(1));

  constructor(
    private readonly startupOptions: Pick<ApplicationStartupOptions, 'callMode'>,
    logger: Logger,
  ) {
    this.logger = createPrefixedLogger(loggerPrefix, logger);
    // The folder is looked up once, here. It has to be set before the service is constructed.
    this.file = new StorageFile(join(app.folder('userData'), fileName), this.logger);
  }

  initialize(): void {
    this.reading = this.readStorage();
    channels.on(storageSetItem, (_event, key, value) => this.setItem(key, value));
    channels.on(storageSetItems, (_event, entries) => this.setItems(entries));
    channels.on(storageRemoveItem, (_event, key) => this.removeItem(key));
    channels.on(storageClear, () => this.clear());
    channels.handle(StorageQueries.Backup, async () => {
      // A page that asks early waits for the file instead of getting an empty backup.
      await this.reading;
      return this.entries ?? [];
    });
  }

  /** Resolves once every accepted change has been written. */
  async dispose(): Promise<void> {
    for (const channel of [
      storageSetItem,
      storageSetItems,
      storageRemoveItem,
      storageClear,
      StorageQueries.Backup,
    ] as const) {
      channels.removeAll(channel);
    }
    // Set before the first await, so a change that comes after the call to dispose is refused,
    // while those before it are still written.
    this.isCompleted = true;
    this.current.complete();
    // The order matters: without a list applyBatch does nothing, and only applyBatch sets the
    // promise that is awaited next. The timer of the batch may fire later and then finds nothing
    // to do.
    await this.reading;
    this.applyBatch();
    await this.writing;
    this.logger.debug('disposed');
  }

  getItem(key: string): Observable<string | undefined> {
    this.logger.debug('getItem', { key });
    // Emits once and completes. Before the file has been read it waits; a missing key gives
    // undefined.
    return this.storage$.pipe(map((entries) => entries.find(([stored]) => stored === key)?.[1]));
  }

  /** The value is whatever was stored, by any page: check its form before relying on it. */
  getObject<Value = unknown>(key: string): Observable<Value | '' | undefined> {
    this.logger.debug('getObject', { key });
    return this.getItem(key).pipe(
      map((text) => {
        // An empty text isn't JSON and would be logged as an error, so it is handed on as it is.
        if (text === undefined || text === '') return text;
        try {
          return parseStored(text) as Value;
        } catch (error) {
          this.logger.error('Failed to get object', { key, error });
          return undefined;
        }
      }),
    );
  }

  isEmpty(): Observable<boolean> {
    return this.storage$.pipe(map((entries) => entries.length === 0));
  }

  setItem(key: string, value: string): void {
    this.logger.debug('setItem', { key });
    this.modifyStorage((entries) => withEntries(entries, [[key, value]]));
  }

  setObject(key: string, value: unknown): void {
    this.logger.debug('setObject', { key });
    // JSON.stringify gives no text for undefined, so undefined is stored as "null".
    this.setItem(key, JSON.stringify(value ?? null));
  }

  setItems(added: StorageEntry[]): void {
    this.logger.debug('setItems', { key: printStorageKeys(added) });
    this.modifyStorage((entries) => withEntries(entries, added));
  }

  removeItem(key: string): void {
    this.logger.debug('removeItem', { key });
    this.modifyStorage((entries) => entries.filter(([stored]) => stored !== key));
  }

  clear(): void {
    this.logger.debug('clear', { key: undefined });
    // Replayed on the list of another instance, this empties that one as well.
    this.modifyStorage(() => []);
  }

  private async readStorage(): Promise<void> {
    const { callMode } = this.startupOptions;
    const forced: StorageEntry[] = callMode
      ? [
          [storageKeys.callMode, JSON.stringify(callMode)],
          [storageKeys.forceCallMode, 'true'],
        ]
      : [];
    // The forced entries count as unwritten, but no write starts here. They reach the disk with
    // the next change.
    this.apply([(entries) => withEntries(entries, forced)], await this.file.read());
    // Changes made before the read ended are still queued, as their timer may have fired without
    // effect.
    this.applyBatch();
  }

  private publish(entries: StorageEntry[]): void {
    // Held beside the subject, which takes no more values once dispose has completed it. The last
    // batch still needs the list.
    this.entries = entries;
    this.current.next(entries);
  }

  private modifyStorage(change: Change): void {
    if (this.isCompleted) {
      this.logger.warn('modifyStorage called after completion');
      return;
    }
    this.logger.debug('Storage mutation triggered', { keys: printStorageKeys(this.entries) });
    // Only the first change of a batch sets the timer; the others join it.
    if (this.batch.length === 0) setTimeout(() => this.applyBatch());
    this.batch.push(change);
  }

  private applyBatch(): void {
    if (!this.entries || this.batch.length === 0) return;
    const changes = this.batch.splice(0);
    this.logger.debug('Storage mutation started', { mutationsCount: changes.length });
    this.apply(changes, this.entries);
    // A loop that is already running notices the new list by itself.
    this.writing ??= this.writeStorage();
  }

  private apply(changes: Change[], entries: StorageEntry[]): void {
    this.unwritten.push(...changes);
    this.publish(changes.reduce((list, change) => change(list), entries));
  }

  /**
   * Writes until the newest list is on disk; lists that were superseded meanwhile are skipped. Of what another instance
   * has written, only the keys that were changed here are replaced.
   */
  private async writeStorage(): Promise<void> {
    let written: StorageEntry[] | undefined;
    // After a failure the loop ends unless the list has changed meanwhile, so a lasting error
    // doesn't make it spin.
    while (this.entries && this.entries !== written) {
      written = this.entries;
      // Counted before the write, because changes may be added during it. With two unwritten and a
      // third arriving, the first two are removed and the third stays for the next round.
      const { length } = this.unwritten;
      try {
        if (await this.file.write(written)) {
          this.unwritten.splice(0, length);
          continue;
        }
        const theirs = await this.file.readAgain();
        // Taking the changes out first keeps them from being listed twice, since apply adds them
        // again.
        if (theirs) this.apply(this.unwritten.splice(0), theirs);
        // Forces another round, even if no other list was read.
        written = undefined;
      } catch (error) {
        // The changes stay in the unwritten list, and the next batch starts a new attempt that
        // includes them.
        this.logger.error('Failed writing to file storage', this.file.path, printStorageKeys(written), error);
        this.logger.error('Failed modifying file storage', error);
      }
    }
    // Nothing is awaited between the last check of the loop and this line, so no batch can slip in
    // and be left without a writer.
    this.writing = undefined;
    this.logger.debug('Storage mutation completed', { keys: printStorageKeys(written) });
  }
}
