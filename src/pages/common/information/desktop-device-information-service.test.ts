import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { HostStage } from '../../testing/host-stage';
import { DesktopDeviceInformationService } from './desktop-device-information-service';

describe('device information', () => {
  it.each([
    ['(Windows NT 10.0; Win64; x64)', 'WinDesktop', '(Desktop) Windows/10.0'],
    ['(Macintosh; Intel Mac OS X 10_15_7)', 'MacDesktop', '(Desktop) Mac-OS/10.0'],
    ['(X11; Linux x86_64)', 'MacDesktop', '(Desktop) Linux/10.0'],
    ['(Abacus)', 'Browser', '(Web) Unknown-OS/10.0'],
  ])('reads the system from %s', (system, osType, ending) => {
    new HostStage();
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 ${system} Chrome/140.0.0.0`);
    const device = TestBed.inject(DesktopDeviceInformationService);

    expect(device.getDeviceInfo()).toMatchObject({ osType, deviceId: 'machine-1', deviceModel: 'Chrome' });
    expect(device.getUserAgent('Orvane  Kessa')).toBe(`Orvane-Kessa/1.2.3 ${ending}`);
  });
});
