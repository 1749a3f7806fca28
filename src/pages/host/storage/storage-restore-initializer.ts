import { Injectable, inject } from '@angular/core';
import { StorageQueries, storageSetItems } from '#shared/channels/names';
import type { StorageEntry } from '#shared/channels/types';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';

/** Makes the page's local storage equal to the main process's copy, or seeds that copy while there is none. */
@Injectable({ providedIn: 'root' })
export class StorageRestoreInitializer {
  private readonly bridge = inject(BridgeChannelAdapter);

  async initialize(): Promise<void> {
    const backup = await this.bridge.invoke(StorageQueries.Backup);
    if (backup.length === 0) {
      const entries = Object.entries<string>(localStorage).map(([key, text]): StorageEntry => [key, asJson(text)]);
      this.bridge.send(storageSetItems, entries);
      return;
    }
    localStorage.clear();
    for (const [key, text] of backup) localStorage.setItem(key, text);
  }
}

function asJson(text: string): string {
  try {
    return JSON.stringify(JSON.parse(text));
  } catch {
    return JSON.stringify(text);
  }
}
