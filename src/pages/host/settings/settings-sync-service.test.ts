/*
 * Feeds three successive settings into the service and compares everything sent to the main
 * process, in order.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { HostStage } from '../../testing/host-stage';
import { SettingsSyncService } from './settings-sync-service';

describe('settings sync', () => {
  it('tells the main process each change once', () => {
    const { bridge, applicationSettings } = new HostStage();
    TestBed.inject(SettingsSyncService).initialize();
    applicationSettings.next({ runInBackground: false, runOnStartup: true, detailedLogging: false });
    applicationSettings.next(undefined);
    applicationSettings.next({ runInBackground: false, runOnStartup: true, detailedLogging: true });

    // The first true goes out at initialize, before any settings. The undefined settings add
    // nothing, and the last ones differ just in detailedLogging, so they add a single message.
    expect(bridge.sent).toEqual([
      ['settings:runInBackgroundChange', true],
      ['settings:runInBackgroundChange', false],
      ['settings:runOnStartupChange', true],
      ['logger:set-options', { level: 'info' }, false],
      ['logger:set-options', { level: 'info' }, true],
    ]);
    expect(bridge.logger.setLogOptions).toHaveBeenLastCalledWith({ level: 'info' }, true);
  });
});
