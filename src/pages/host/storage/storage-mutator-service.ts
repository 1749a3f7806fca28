import { Injectable, inject } from '@angular/core';
import { storageClear, storageRemoveItem, storageSetItem } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';

/** Repeats the page's writes in the main process's file storage, which is the copy that survives a restart. */
@Injectable({ providedIn: 'root' })
export class StorageMutatorService {
  private readonly bridge = inject(BridgeChannelAdapter);

  setItem(key: string, text: string): void {
    this.bridge.send(storageSetItem, key, text);
  }

  removeItem(key: string): void {
    this.bridge.send(storageRemoveItem, key);
  }

  clear(): void {
    this.bridge.send(storageClear);
  }
}
