/*
 * Checks which address leaveAddress picks from the cookies: the logged-out address wins, a return
 * address may gain parameters, and one that isn't a web address gives undefined.
 */
import { expect, onTestFinished, test } from 'vitest';
import { removeCookies, setCookie } from '../model';
import { leaveAddress } from './leave-redirect';

test.each<[Record<string, string>, string | undefined]>([
  [{}, undefined],
  [{ loggedOutUrl: 'https://a.example/bye', returnUrl: '/desktop' }, 'https://a.example/bye'],
  [{ returnUrl: '/desktop' }, '/desktop'],
  [{ returnUrl: '/desktop', podId: '7', sid: 's' }, '/desktop?podId=7&sid=s'],
  [{ returnUrl: '/d', 'secondary.session.url': 'a', 'secondary.session.signalRUrl': 'b' }, '/d?soap=a&signalr=b'],
  [{ returnUrl: ' javascript:alert(1)' }, undefined],
])('with the cookies %o, leaving leads to %s', (cookies, address) => {
  // Registered before the cookies are set, so a failing row leaves none for the next.
  onTestFinished(() => removeCookies(...Object.keys(cookies)));
  for (const [name, value] of Object.entries(cookies)) setCookie(name, value);
  expect(leaveAddress()).toBe(address);
});
