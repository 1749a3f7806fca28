import { Injectable, inject } from '@angular/core';
import { PRELOADED_API } from '../bridge/preloaded-api';
import { DeviceInformationService, type OsType } from './device-information-service';

@Injectable({ providedIn: 'root' })
export class DesktopDeviceInformationService extends DeviceInformationService {
  private readonly preloadedApi = inject(PRELOADED_API);

  protected getSupportedOsType(osName: string | undefined): OsType | undefined {
    if (osName === 'Windows') return 'WinDesktop';
    return osName === 'Mac OS' || osName === 'Linux' ? 'MacDesktop' : undefined;
  }

  protected getDeviceId(): string | undefined {
    return this.preloadedApi.machineInformation.machineId;
  }

  protected getDeviceName(): string {
    return this.preloadedApi.machineInformation.hostName;
  }

  protected getOsVersion(): string {
    return this.preloadedApi.machineInformation.systemVersion;
  }
}
