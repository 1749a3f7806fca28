/*
 * Checks the registry against plain Node.js emitters and RxJS streams. The patch on `subscribe` is
 * installed once for the whole file, and the set of live subscriptions is shared by the tests, so
 * each test has to leave none behind for the next one's counts.
 */
import { EventEmitter } from 'node:events';
import { finalize, NEVER, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { Application } from '#shell';
import { fromShellEvent, listenEvent, listenEventOnce } from './shell-events';
import { disposeAllSubscriptions, installSubscriptionRegistry } from './subscription-registry';

installSubscriptionRegistry();

test('disposing ends every live subscription and takes its listener off the emitter', () => {
  const emitter = new EventEmitter();
  const app = emitter as unknown as Application;
  const heard: string[] = [];
  listenEvent(app, 'open-url', (_event, address) => heard.push(`each ${address}`));
  listenEventOnce(app, 'open-url', (_event, address) => heard.push(`once ${address}`));
  fromShellEvent(app, 'open-url').subscribe((address) => heard.push(address));
  emitter.emit('open-url', {}, 'a');
  emitter.emit('open-url', {}, 'b');

  // The `once` subscription ended at 'a', so only the two others are still live here.
  expect(disposeAllSubscriptions().afterDispose).toBe(0);
  expect(heard).toEqual(['each a', 'once a', 'a', 'each b', 'b']);
  expect(emitter.listenerCount('open-url')).toBe(0);
});

test('subscriptions that have ended are not counted', () => {
  const subject = new Subject<void>();
  of(1).subscribe();
  NEVER.subscribe().unsubscribe();
  subject.subscribe();
  subject.complete();
  // The only one still open: `of(1)` completes while subscribing, and the two before it were
  // unsubscribed or completed.
  NEVER.subscribe();
  expect(disposeAllSubscriptions()).toEqual({ beforeDispose: 1, afterDispose: 0 });
});

test('what subscribes during the disposal lives on', () => {
  const subject = new Subject<void>();
  const late = vi.fn();
  // `finalize` runs inside the disposal, which walks a copy of the set, so the new subscription is
  // counted but not ended.
  NEVER.pipe(finalize(() => subject.subscribe(late))).subscribe();
  expect(disposeAllSubscriptions().afterDispose).toBe(1);
  subject.next();
  expect(late).toHaveBeenCalled();
  disposeAllSubscriptions();
});
