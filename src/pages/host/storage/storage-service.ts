import { Injectable, inject } from '@angular/core';
import { LoggerService } from '#shared/logging/logger-service';
import { StorageMutatorService } from './storage-mutator-service';

/** The page's local storage as JSON values. Only what is written through here survives a restart. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly mirror = inject(StorageMutatorService);
  private readonly logger = inject(LoggerService);

  /** A stored text that is no JSON comes back as it is. */
  get<Value = unknown>(key: string): Value | undefined {
    const text = localStorage.getItem(key);
    if (text === null) return undefined;
    try {
      return JSON.parse(text);
    } catch (error) {
      this.logger.error('Failed parsing JSON', error, text);
      return text as Value;
    }
  }

  set(key: string, value: unknown): void {
    const text = this.stringify(value);
    if (text === undefined) return;
    try {
      localStorage.setItem(key, text);
    } catch (error) {
      this.logger.error('Failed setting item to storage', value, error);
      return;
    }
    this.mirror.setItem(key, text);
  }

  patch<Value>(key: string, change: (current: Value | undefined) => Value): void {
    this.set(key, change(this.get<Value>(key)));
  }

  remove(key: string): void {
    localStorage.removeItem(key);
    this.mirror.removeItem(key);
  }

  private stringify(value: unknown): string | undefined {
    try {
      return JSON.stringify(value);
    } catch (error) {
      this.logger.error('Failed stringifying JSON', error);
      return undefined;
    }
  }
}
