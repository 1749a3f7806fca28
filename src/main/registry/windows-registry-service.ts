import { platform } from 'node:os';
import { join } from 'node:path';
import { concatMap, first, firstValueFrom, map, type Observable, repeat, tap, timeout, timer } from 'rxjs';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { app } from '#shell';
import { FileRegistry } from '#shell/file-registry';
import { logger } from '../logging/logger';
import type { Registry } from './registry';
import { systemRegistry } from './system-registry';

const hives = ['HKCU', 'HKLM'] as const;
const pollingIntervalMs = 500;

export interface RegistryKeyPath {
  hive: (typeof hives)[number];
  /** Parts separated by backslashes; one at either end is dropped. */
  key: string;
}

export interface RegistryItemPath extends RegistryKeyPath {
  /** "" for the key's default value. */
  itemName: string;
}

export interface RegistryItem {
  name: string;
  value: string | undefined;
}

export const getRegistryFile = () => join(app.folder('userData'), 'registry.json');

/** Runs the call in a timer task of its own, anew for each subscription. */
function schedule<Result>({ hive, key }: RegistryKeyPath, call: (fullKey: string) => Result): Observable<Result> {
  return timer(0).pipe(
    map(() => {
      if (!hives.includes(hive)) throw new Error("Can't get a valid Registry Hive");
      return call(`${hive}\\${key.replace(/^\\|\\$/g, '')}`);
    }),
  );
}

/** Each stream does nothing until it is subscribed, yields one value, and logs its failure before it passes it on. */
export class WindowsRegistryService {
  private readonly logger = createPrefixedLogger('[WindowsRegistryService]:', logger);
  // The Windows flavour also runs on Linux, so only the real system can say whether there is a registry.
  private readonly registry: Registry = platform() === 'win32' ? systemRegistry : new FileRegistry(getRegistryFile());

  /** An empty text counts as missing. */
  async isValueExist(path: RegistryItemPath): Promise<boolean> {
    return Boolean((await firstValueFrom(this.getValue(path))).value);
  }

  getValue(path: RegistryItemPath): Observable<RegistryItem> {
    return schedule(path, (key) => ({ name: path.itemName, value: this.registry.read(key, path.itemName) })).pipe(
      this.logFailure('Failed to get registry', ({ message }) => ({ ...path, errorMessage: message })),
    );
  }

  /** Yields the name of the first subkey, if there is one. */
  listRegistrySubkeys(path: RegistryKeyPath): Observable<string | undefined> {
    return schedule(path, (key) => this.registry.listSubkeys(key)[0]).pipe(
      this.logFailure('Failed to get registry subkeys', (error) => ({ ...path, error })),
    );
  }

  setValue(path: RegistryItemPath, value: string, valueType: 'REG_SZ' = 'REG_SZ'): Observable<void> {
    return schedule(path, (key) => {
      if (valueType !== 'REG_SZ') throw new Error("Can't get a valid Registry Value Type");
      this.registry.write(key, path.itemName, value);
    }).pipe(this.logFailure('Failed to set registry', (error) => ({ ...path, value, valueType, error })));
  }

  /** Like `setValue`, but a failure's log entry doesn't hold the value. */
  setSecretValue(path: RegistryItemPath, value: string): Observable<void> {
    return schedule(path, (key) => this.registry.write(key, path.itemName, value)).pipe(
      this.logFailure('Failed to set registry', () => path),
    );
  }

  removeValue(path: RegistryItemPath): Observable<void> {
    return schedule(path, (key) => this.registry.remove(key, path.itemName)).pipe(
      this.logFailure('Failed to remove registry', ({ message }) => ({ ...path, errorMessage: message })),
    );
  }

  /** Also when the value never existed, which Windows would refuse. The key stays. */
  safeRemoveValue(path: RegistryItemPath): Observable<void> {
    return this.setValue(path, '').pipe(
      concatMap(() => this.removeValue(path)),
      this.logFailure('Failed to safe remove registry', () => path),
    );
  }

  waitValue(itemPath: RegistryItemPath, timeoutMs: number): Observable<string> {
    return this.getValue(itemPath).pipe(
      repeat({ delay: pollingIntervalMs }),
      map(({ value }) => value),
      first(Boolean),
      timeout(timeoutMs),
      this.logFailure('Failed to wait value in registry', () => ({ itemPath, timeoutMs })),
    );
  }

  private logFailure<Value>(message: string, details: (error: Error) => object) {
    return tap<Value>({ error: (error: Error) => this.logger.error(message, details(error)) });
  }
}

/** A text value of the current user's hive; "" when it is missing. */
export async function getHKCUKeyValue(
  key: string,
  itemName: string,
  registryService: WindowsRegistryService,
): Promise<string> {
  const { value } = await firstValueFrom(registryService.getValue({ hive: 'HKCU', key, itemName }));
  return value ?? '';
}
