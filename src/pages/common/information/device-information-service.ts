import { inject } from '@angular/core';
import { UAParser } from 'ua-parser-js';
import { DesktopAppInformationService } from './desktop-app-information-service';

export type OsType = 'WinDesktop' | 'MacDesktop' | 'Browser';

export interface DeviceInfo {
  osType: OsType;
  os: { name?: string; version?: string };
  appVersion: string;
  deviceId?: string;
  deviceName: string;
  /** The browser's name. */
  deviceModel: string;
  osVersion: string;
}

const dashed = (text: string) => text.replace(/\s+/g, '-');

export abstract class DeviceInformationService {
  private readonly appInformation = inject(DesktopAppInformationService);
  private deviceInfo?: DeviceInfo;

  getDeviceInfo(): DeviceInfo {
    this.deviceInfo ??= this.readDeviceInfo();
    return this.deviceInfo;
  }

  getUserAgent(name: string): string {
    const { appVersion, osType, os, osVersion } = this.getDeviceInfo();
    const kind = osType === 'Browser' ? 'Web' : 'Desktop';
    const system = `${dashed(os.name || 'Unknown-OS')}/${osVersion || 'Unknown-OS-Version'}`;
    return `${dashed(name)}/${appVersion} (${kind}) ${system}`;
  }

  protected abstract getSupportedOsType(osName: string | undefined): OsType | undefined;
  protected abstract getDeviceId(): string | undefined;
  protected abstract getDeviceName(): string;
  protected abstract getOsVersion(): string;

  private readDeviceInfo(): DeviceInfo {
    const parser = new UAParser(navigator.userAgent);
    const os = parser.getOS();
    return {
      osType: this.getSupportedOsType(os.name) ?? 'Browser',
      os,
      appVersion: this.appInformation.version,
      deviceId: this.getDeviceId(),
      deviceName: this.getDeviceName(),
      deviceModel: parser.getBrowser().name ?? '',
      osVersion: this.getOsVersion(),
    };
  }
}
