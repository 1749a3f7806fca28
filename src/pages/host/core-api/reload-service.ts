import { Injectable, inject } from '@angular/core';
import { REFRESH } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';

@Injectable({ providedIn: 'root' })
export class ReloadService {
  private readonly channels = inject(BridgeChannelAdapter);

  /** Asks the main process to load the host page anew from its start address. */
  reload(): void {
    this.channels.send(REFRESH);
  }
}
