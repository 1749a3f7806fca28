import { Injectable, inject } from '@angular/core';
import { StorageQueries, storageSetItems } from '#shared/channels/names';
import type { StorageEntry } from '#shared/channels/types';
import { keysAheadOfHost } from '#shared/storage/storage-keys';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';

/** Makes the page's local storage equal to the main process's copy, or seeds that copy while it has no settings. */
@Injectable({ providedIn: 'root' })
export class StorageRestoreInitializer {
  private readonly bridge = inject(BridgeChannelAdapter);

  async initialize(): Promise<void> {
    const backup = await this.bridge.invoke(StorageQueries.Backup);
    if (backup.every(([key]) => keysAheadOfHost.includes(key))) {
      const missing = Object.entries<string>(localStorage).filter(
        ([key]) => !backup.some(([stored]) => stored === key),
      );
      this.bridge.send(
        storageSetItems,
        missing.map(([key, text]): StorageEntry => [key, asJson(text)]),
      );
    } else {
      localStorage.clear();
    }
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
