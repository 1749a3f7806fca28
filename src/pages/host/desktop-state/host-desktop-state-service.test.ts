import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import type { DesktopState } from '#shared/channels/types';
import { collect, HostStage } from '../../testing/host-stage';
import { FakeSystemListener } from './fake-system-listener';
import { HostDesktopStateService } from './host-desktop-state-service';

const nextPoll = () => vi.advanceTimersByTimeAsync(5000);

describe('the desktop state', () => {
  it("follows the main process's answers, unless they are faked", async () => {
    const { bridge } = new HostStage();
    const answer = vi.fn((_threshold: number): DesktopState => 'locked');
    bridge.handle('desktop-state:get-idle-state', answer);
    const desktop = TestBed.inject(HostDesktopStateService);
    const states = collect(desktop.desktopActivityState$);
    desktop.initialize();
    TestBed.inject(FakeSystemListener).initialize();

    for (const [event, detail, state, threshold] of [
      ['system-supress:sessionstate', undefined, 'locked', 180],
      ['system-supress:sessionstate', { stateToUse: 'active' }, 'active', 180],
      ['system-supress:sessionstate', { stateToUse: 'asleep' }, 'active', 180],
      ['system-supress:awaytime', { timePassed: 179 }, 'active', 179],
      ['system-supress:awaytime', { timePassed: 180 }, 'idle', 180],
      ['system-restore:awaytime', undefined, 'active', 180],
      ['system-restore:sessionstate', undefined, 'locked', 180],
    ] as const) {
      window.dispatchEvent(new CustomEvent(event, { detail }));
      await nextPoll();
      expect([states.at(-1), answer.mock.lastCall], event).toEqual([state, [threshold]]);
    }
    expect(states).toEqual(['locked', 'active', 'idle', 'active', 'locked']);
  });

  it('goes on polling after requests that failed', async () => {
    const { bridge } = new HostStage();
    const desktop = TestBed.inject(HostDesktopStateService);
    const states = [collect(desktop.desktopActivityState$), collect(desktop.systemDoNotDisturb$)];
    desktop.initialize();
    await nextPoll();
    bridge.handle('desktop-state:get-idle-state', () => 'idle' as const);
    bridge.handle('desktop-state:get-dnd-state', () => true);
    await nextPoll();

    expect(states).toEqual([
      ['unknown', 'idle'],
      [false, true],
    ]);
  });

  it('prefers a pushed change to an answer that arrives after it', async () => {
    const { bridge } = new HostStage();
    bridge.handle('desktop-state:get-focus-state', () => 'blurred' as const);
    bridge.handle('desktop-state:get-visibility-state', () => 'shown' as const);
    const desktop = TestBed.inject(HostDesktopStateService);
    const states = [collect(desktop.windowFocusState$), collect(desktop.windowDisplayState$)];
    desktop.initialize();
    bridge.push('desktop-state:focus-state-changed', 'focused');
    await nextPoll();
    bridge.push('desktop-state:visibility-state-changed', 'minimized');

    expect(states).toEqual([['focused'], ['shown', 'minimized']]);
  });
});
