import { Injectable, inject } from '@angular/core';
import { PreloadQueries } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../bridge/bridge-channel-adapter';
import { PRELOADED_API } from '../bridge/preloaded-api';

@Injectable({ providedIn: 'root' })
export class DesktopAppInformationService {
  private readonly preloadedApi = inject(PRELOADED_API);
  private readonly bridge = inject(BridgeChannelAdapter);

  get version(): string {
    return this.preloadedApi.applicationInformation.version;
  }

  get logPath(): string {
    return this.preloadedApi.applicationInformation.logPath;
  }

  get processId(): number {
    return this.preloadedApi.processIds.current;
  }

  isNonUpdatable(): Promise<boolean> {
    return this.bridge.invoke(PreloadQueries.NonUpdatable);
  }
}
