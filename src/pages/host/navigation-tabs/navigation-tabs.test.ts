/*
 * Tests the tab column together with its services: order, badges, visibility, clicks, hovering and
 * the active state. Each test builds a column through showColumn(), with a fake bridge and a route
 * that accepts every address, under fake timers. Registered tabs appear only after the batch
 * delay, so findAll() lets that time pass and renders before it searches.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTransloco } from '@jsverse/transloco';
import { BehaviorSubject, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { LocationService } from '../navigation/location-service';
import { MainNavbarHoveredService } from './main-navbar-hovered-service';
import { MainNavigationService } from './main-navigation-service';
import { NavigationColumnComponent } from './navigation-column';
import type { NavigationTabModel } from './navigation-tab';

/**
 * Empty, since the test only looks at its place in the list and the class it is given.
 */
@Component({ selector: 'app-own-tab', template: '' })
class OwnTab {}

const tab = (navigationRoute: string, more?: Partial<NavigationTabModel>): NavigationTabModel => ({
  iconSource: 'chat',
  navigationRoute,
  ...more,
});

/**
 * May run only once in a test, because TestBed refuses to be configured again after something has
 * been injected.
 */
function showColumn() {
  TestBed.configureTestingModule({
    providers: [
      new FakeBridge().providers,
      provideTransloco({ config: { prodMode: true, missingHandler: { logMissingKey: false } } }),
      provideRouter([{ path: '**', children: [] }]),
    ],
  });
  const location = TestBed.inject(LocationService);
  // Without the router no navigation events would reach the tabs, and none would turn active.
  location.initialize(TestBed.inject(Router));
  // The spy records the calls but still runs the real method, so clicks do navigate.
  vi.spyOn(location, 'navigateToPluginUrl');
  const fixture = TestBed.createComponent(NavigationColumnComponent);
  const findAll = (selector: string): HTMLElement[] => {
    // Equals the quiet time of a registration batch. The first call also triggers ngOnInit(), with
    // which the column starts to listen.
    vi.advanceTimersByTime(10);
    fixture.detectChanges();
    return [...fixture.nativeElement.querySelectorAll(selector)];
  };
  return { navigation: TestBed.inject(MainNavigationService), location, findAll };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('tabs stand by order, the earlier of equals first, also when they come late', () => {
  const { navigation, findAll } = showColumn();
  const lists = () => findAll('.list').map((list) => [...list.children].map(({ className }) => className));
  navigation.addDefaultTab(tab('voice/calls'), 30, 'top');
  navigation.addDefaultTab(tab('chat'), 10);
  navigation.addDefaultTab(tab('settings'), 20, 'bottom');
  expect(lists()).toEqual([['chat-tab', 'calls-tab'], ['settings-tab']]);
  // "middle" is not "bottom", so the tab goes on top, and with the same order of 10 it lands
  // behind the earlier chat tab.
  navigation.addCustomTab(OwnTab, 10, 'own', 'middle');
  expect(lists()).toEqual([['chat-tab', 'own', 'calls-tab'], ['settings-tab']]);
});

// The empty model lacks both values and shows that the icon is checked first.
test.each([
  [{ navigationRoute: 'chat' }, 'Icon must be specified on tab registration'],
  [{}, 'Icon must be specified on tab registration'],
  [{ iconSource: 'chat' }, 'Route must be specified on tab registration'],
])('%j is refused', (model, message) => {
  expect(() => showColumn().navigation.addDefaultTab(model as NavigationTabModel, 0)).toThrow(message);
});

// 99 and 100 stand on either side of the limit. "!" is no number and passes through as text.
test.each([
  [0, []],
  ['', []],
  [undefined, []],
  [99, ['99']],
  [100, ['99+']],
  ['250', ['99+']],
  ['!', ['!']],
])('a badge of %j shows %j', (value, texts) => {
  const { navigation, findAll } = showColumn();
  navigation.addDefaultTab(tab('chat', { badge$: of({ value }) }), 0);
  // The badge names no type, so its counter takes the blue class.
  expect(findAll('.counter.blue').map(({ textContent }) => textContent)).toEqual(texts);
});

test('a plugin hides and shows its tab', () => {
  const { navigation, findAll } = showColumn();
  const isVisible$ = new BehaviorSubject(false);
  // The item stays registered throughout; only the tab's own view state changes with this stream.
  navigation.addDefaultTab(tab('chat', { isVisible$ }), 0);
  expect(findAll('button')).toHaveLength(0);
  isVisible$.next(true);
  expect(findAll('button')).toHaveLength(1);
});

test('a click on the active tab is an attempt, but no navigation', async () => {
  const { navigation, location, findAll } = showColumn();
  navigation.addDefaultTab(tab('voice/calls'), 0);
  navigation.addDefaultTab(tab('chat'), 1);
  const attempts: boolean[] = [];
  navigation.listenNavigationAttempts$('calls').subscribe((attempt) => attempts.push(attempt));
  for (const name of ['calls', 'calls', 'chat']) {
    findAll(`.${name}-tab button`)[0]?.click();
    // Lets the router finish and the tab turn active, so that the second click on "calls" meets an
    // active tab.
    await vi.advanceTimersByTimeAsync(10);
  }
  // The first false is the answer given on subscribing, before any click; the three clicks then
  // give true, true and false.
  expect(attempts).toEqual([false, true, true, false]);
  // Three clicks make two navigations, as the second one found its tab already active.
  expect(vi.mocked(location.navigateToPluginUrl).mock.calls).toEqual([['voice', 'calls'], ['chat']]);
});

test('the column counts as hovered once the pointer stays, and for as long as its menu is open', () => {
  const [column] = showColumn().findAll('nav');
  const navbar = TestBed.inject(MainNavbarHoveredService);
  const values: boolean[] = [];
  navbar.navbarHovered$.subscribe((value) => values.push(value));
  const pointer = (event: string, stayMs: number) => {
    column?.dispatchEvent(new Event(event));
    vi.advanceTimersByTime(stayMs);
  };
  // 99 ms is one short of the settling time, so this entry never shows. Leaving starts the 100 ms
  // again, after which false comes out as the first value.
  pointer('pointerenter', 99);
  pointer('pointerleave', 100);
  expect(values).toEqual([false]);
  pointer('pointerenter', 100);
  navbar.setNavbarInnerElementOpen(true);
  // The pointer is gone but the menu is open, so the result is still true and is not emitted a
  // second time.
  pointer('pointerleave', 100);
  expect(values).toEqual([false, true]);
});

// Only whole segments directly below the main route count: "chatview" merely begins with "chat",
// and in the last case "chat" stands one level too deep.
test.each([
  ['/main/chat', true],
  ['/main/chat/amara?a=b', true],
  ['/main/chat?a=b', true],
  ['/main/chatview', false],
  ['/main/contact-center/chatview', false],
  ['/main/contact-center/chat', false],
])('after a navigation to %s the chat tab is active: %s', async (address, isActive) => {
  const { navigation, location, findAll } = showColumn();
  navigation.addDefaultTab(tab('chat'), 0);
  // Renders the tab before the navigation, so its state has to follow the event rather than be
  // right from the start.
  findAll('button');
  void location.navigateByUrl(address);
  await vi.advanceTimersByTimeAsync(10);
  expect(findAll('.m-active').length > 0).toBe(isActive);
});
