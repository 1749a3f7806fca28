/*
 * Checks the timing of the connection state and the interplay of the two banners against stubbed
 * gateways. `stage` hands back the subjects that drive status and silent mode, and fake timers let
 * the five-second grace period pass instantly.
 */
import { TestBed } from '@angular/core/testing';
import { provideTransloco } from '@jsverse/transloco';
import { BehaviorSubject, NEVER } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { NetworkService } from '../network/network-service';
import { injectConnectionState } from './connection-state';
import { FrameBannerComponent } from './frame-banner';

/**
 * Has to run before anything is injected, since it configures the test module. It starts out
 * disconnected, silent and with the network up.
 */
function stage() {
  const status$ = new BehaviorSubject('Disconnected');
  const silent$ = new BehaviorSubject(true);
  const contacts = { isSilentModeEnabled$: silent$, currentContact$: NEVER, disableSilentMode: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      new FakeBridge().providers,
      provideTransloco({ config: { prodMode: true, missingHandler: { logMissingKey: false } } }),
      { provide: CoreGateway, useValue: { xmppConnectionStatus$: status$ } },
      { provide: NetworkService, useValue: { isOnline$: new BehaviorSubject(true) } },
      { provide: ContactsGateway, useValue: contacts },
      { provide: ConfigurationGateway, useValue: {} },
    ],
  });
  return { status$, silent$, contacts };
}

// Installed before the streams are subscribed, so that the `delay` inside them runs on the fake
// clock.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('a connection that is not there at first counts as down after five seconds', () => {
  stage();
  const { isOffline, isXmppDisconnected } = TestBed.runInInjectionContext(injectConnectionState);
  // One millisecond short of the 5000, both signals still hold their initial `false`; the next
  // millisecond lets the delayed value through.
  vi.advanceTimersByTime(4999);
  expect([isOffline(), isXmppDisconnected()]).toEqual([false, false]);
  vi.advanceTimersByTime(1);
  expect([isOffline(), isXmppDisconnected()]).toEqual([true, true]);
});

test('a connection that comes in time never counts as down, and its loss does at once', () => {
  const { status$ } = stage();
  const { isOffline } = TestBed.runInInjectionContext(injectConnectionState);
  // The new status makes `switchMap` drop the delayed one, so nothing fires within the 6000
  // milliseconds. The later loss is the third status, not the first, and therefore passes without
  // delay.
  status$.next('Connected');
  vi.advanceTimersByTime(6000);
  expect(isOffline()).toBe(false);
  status$.next('Disconnected');
  expect(isOffline()).toBe(true);
});

test('the silent-mode banner waits behind the offline one, and its button waits for the answer', () => {
  const { silent$, contacts } = stage();
  const fixture = TestBed.createComponent(FrameBannerComponent);
  // Renders pending changes before each lookup, so every query sees the current signals.
  const find = (selector: string) => {
    fixture.detectChanges();
    return fixture.nativeElement.querySelector(selector);
  };
  // Silent mode is on as well, yet the offline state wins.
  fixture.componentRef.setInput('isOffline', true);
  expect(find('[autotest-selector=online]')).toBeNull();

  fixture.componentRef.setInput('isOffline', false);
  find('[autotest-selector=online] button').click();
  expect(find('button').getAttribute('aria-disabled')).toBe('true');
  // The second click comes before any answer and must not reach the gateway.
  find('button').click();
  expect(contacts.disableSilentMode).toHaveBeenCalledOnce();
  // Still silent, but an answer all the same: it frees the button for a second request.
  silent$.next(true);
  find('button').click();
  expect(contacts.disableSilentMode).toHaveBeenCalledTimes(2);
});
