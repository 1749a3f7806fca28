/*
 * Tests when NetworkService asks the desktop side for the connection state, and how it joins the
 * answers with the page's own events. setUp() sets the feature flags, the user's activity and the
 * answer to the check, then collects every status from the first one on. Time is moved by hand, so
 * the tests can count the checks to the second.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import type { ConnectionState, DesktopState } from '#shared/channels/types';
import { collect, HostStage } from '../../testing/host-stage';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { DesktopFeatureFlagsService } from '../feature-flags/desktop-feature-flags-service';
import { NetworkService } from './network-service';

function setUp({ precise = true, listener = false } = {}) {
  const activity = new BehaviorSubject<DesktopState>('active');
  const flags = { listenPreciseNetworkStatusFeature$: of(precise), listenNetworkListenerFeature$: of(listener) };
  const { bridge } = new HostStage(
    { provide: HostDesktopStateService, useValue: { desktopActivityState$: activity } },
    { provide: DesktopFeatureFlagsService, useValue: flags },
  );
  const check = vi.fn((): ConnectionState => 'online');
  bridge.handle('network:connection-state', check);
  // The flag is changed before the event, so that code reading navigator.onLine in its handler
  // sees the matching value.
  const turnPage = (status: ConnectionState) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(status === 'online');
    window.dispatchEvent(new Event(status));
  };
  // The service is injected last, when the answer to the check is already in place.
  return { bridge, activity, check, turnPage, statuses: collect(TestBed.inject(NetworkService).networkStatus$) };
}

/**
 * The async form also lets promises settle between timers, which the answers of the check need.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

describe('the network status', () => {
  it('is checked each minute while online and every 15 s while offline', async () => {
    const { check, statuses } = setUp();
    // The checks fall at 60, 75 and 90 s: two answer "offline", the third falls back to "online".
    check.mockReturnValueOnce('offline').mockReturnValueOnce('offline');
    await pass(59);
    expect(check).not.toHaveBeenCalled();
    // Now at 89 s, with two offline answers that show as one status because repeats are dropped.
    await pass(30);
    expect(statuses).toEqual(['online', 'offline']);
    await pass(1);
    expect(statuses).toEqual(['online', 'offline', 'online']);
  });

  it('is not checked for an absent user while online, but recovers for one after a cut', async () => {
    const { activity, check, turnPage, statuses } = setUp();
    activity.next('idle');
    // Ten minutes would hold ten checks for a user who is present.
    await pass(600);
    expect(check).not.toHaveBeenCalled();
    turnPage('offline');
    turnPage('online');
    // The page's "online" event is not enough here: the status stays offline until the check
    // confirms it 15 s later.
    expect(statuses).toEqual(['online', 'offline']);
    await pass(15);
    expect(statuses).toEqual(['online', 'offline', 'online']);
  });

  it("falls back to the page's flag when the check fails", async () => {
    const { check, turnPage, statuses } = setUp();
    // With every check failing, only navigator.onLine can decide, first as offline and then as
    // online.
    check.mockImplementation(() => {
      throw new Error('gone');
    });
    turnPage('offline');
    await pass(15);
    expect(statuses.at(-1)).toBe('offline');
    turnPage('online');
    await pass(15);
    expect(statuses.at(-1)).toBe('online');
  });

  it("follows the page's events when it need not be precise", () => {
    // No time passes in this test, so the statuses come from the events alone.
    const { turnPage, statuses } = setUp({ precise: false });
    turnPage('offline');
    turnPage('online');
    expect(statuses).toEqual(['online', 'offline', 'online']);
  });

  it.each([
    [true, 'network:start-listener', ['online', 'offline', 'online']],
    [false, 'network:stop-listener', ['online']],
  ])('shows an adapter change as an interruption when the listener is on (%s)', (listener, command, expected) => {
    const { bridge, statuses } = setUp({ listener });
    // With the listener on, this one message gives "offline" and then "online" after the initial
    // "online"; with it off, nothing is added.
    bridge.push('network:network-changed', undefined);
    expect([bridge.sent, statuses]).toEqual([[[command]], expected]);
  });
});
