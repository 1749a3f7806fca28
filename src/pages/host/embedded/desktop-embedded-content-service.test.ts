/*
 * Drives the service through a fake guest element and a fake bridge, with real DOM events as the
 * trigger. `attach` starts a content under the id "one" and returns its outcomes together with the
 * element, on which a test then raises what the shell would raise. Results are read from the
 * outcomes, the element's spies and the messages the bridge has recorded.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, of, Subject, startWith } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { FakeBridge } from '#pages/testing/fake-bridge';
import { collect } from '#pages/testing/host-stage';
import { DesktopEmbeddedContentService } from './desktop-embedded-content-service';
import type { EmbeddedContentOptionsBuilder } from './embedded-content-options';

/**
 * Extends HTMLElement so that the listeners, styles and attributes of the service work on it
 * unchanged; the methods of the shell are spies.
 */
class FakeGuest extends HTMLElement {
  pageId = 7;
  load = vi.fn(async () => {});
  stop = vi.fn();
  send = vi.fn();
  override blur = vi.fn();

  raise(name: string, detail?: unknown): boolean {
    return this.dispatchEvent(new CustomEvent(name, { detail, cancelable: true }));
  }

  /**
   * The service takes `args[0]` as the body, so 'dropped' must turn up nowhere.
   */
  say(channel: string, body: unknown): void {
    this.raise('guest-message', { channel, args: [body, 'dropped'], origin: 'https://host' });
  }
}
// Must come before the first `createElement('shell-guest')`, which would otherwise give an element
// without `load`, `stop` and `send`.
customElements.define('shell-guest', FakeGuest);

const url = 'https://host/portal?token=secret';
let bridge: FakeBridge;
let service: DesktopEmbeddedContentService;

beforeEach(() => {
  bridge = new FakeBridge();
  TestBed.configureTestingModule({ providers: bridge.providers });
  service = TestBed.inject(DesktopEmbeddedContentService);
  // The tests share one document, and `attach` finds its guest as the last child of the body.
  document.body.replaceChildren();
});

/**
 * `configure` runs after `withId`, so a test can add options and still address the content as
 * "one".
 */
function attach(configure = (builder: EmbeddedContentOptionsBuilder) => builder) {
  const builder = service.createOptionsBuilder({ url, label: 'Portal', selector: 'portal' }).withId('one');
  const outcomes = collect(service.attachContent(configure(builder)));
  return { outcomes, guest: document.body.lastElementChild as unknown as FakeGuest };
}

test('every build has an id of its own, and allows messages from the patterns and the address', () => {
  const builder = service.createOptionsBuilder({ url, label: '', selector: '' });
  const options = builder.withAdditionalOriginPatterns(['https://*.host']).build();
  expect(options.messagesAllowedOrigins).toEqual(['https://*.host', 'https://host']);
  // No `withId` here: the id comes from `newGuid`, which runs anew in each `build`.
  expect(options.id).not.toBe(builder.build().id);
});

// An empty name stays empty instead of becoming "persist:", so the last row registers nothing
// although clearing is on.
test.each([
  ['portal', true, [['persist:portal']]],
  ['portal', false, []],
  ['', true, []],
])('the partition "%s" with clearing %s registers %j once loaded', (name, isCleared, registered) => {
  const { guest } = attach((builder) => builder.withPartition(name, isCleared));
  guest.raise('load-finished');
  // A page may finish loading again; the partition must still be registered once.
  guest.raise('load-finished');
  expect(bridge.sentOn('web-view:register-cleanable-partition')).toEqual(registered);
});

test('with headers the empty page comes first, and only the real load counts', async () => {
  const { guest, outcomes } = attach((builder) => builder.withCustomHeaders({ A: '1' }));
  expect(guest.getAttribute('src')).toBe('data:text/html,');
  // The first event belongs to the empty page and starts `load`. The second must not start it
  // again.
  guest.raise('load-finished');
  guest.raise('load-finished');
  expect(outcomes).toEqual([]);
  expect(guest.load.mock.calls).toEqual([[url, { headers: { A: '1' } }]]);
  // The success follows the promise of `load`, so it arrives after the current run of code and has
  // to be awaited.
  await vi.waitFor(() => expect(outcomes).toMatchObject([{ created: true }]));
});

// In the first row the 404 destroys the content, so the later "load-finished" gives no success. In
// the second, a success is followed by one failure, and the repeated failure adds nothing.
test.each([
  ['a 404', [['navigation-completed', { url, status: 404 }], ['load-finished']], [false]],
  ['a failure after a success', [['load-finished'], ['load-failed', { url }], ['load-failed', { url }]], [true, false]],
] as const)('%s destroys the content, and logs no query', (_name, events, created) => {
  const { guest, outcomes } = attach();
  for (const [name, detail] of events) guest.raise(name, detail);
  expect(outcomes.map((outcome) => outcome.created)).toEqual(created);
  expect(guest.isConnected).toBe(false);
  expect(JSON.stringify([bridge.logger.error.mock.calls, bridge.logger.info.mock.calls])).not.toContain('secret');
});

test('a content that is slow to close is hidden at once, and its end spares a new one with its id', async () => {
  let answer = (_wasClosed: boolean) => {};
  // The promise stays open until the test calls `answer`, which keeps the first content in the
  // middle of closing.
  bridge.handle('web-view:close-webview-gracefully', () => new Promise((resolve) => (answer = resolve)));
  const first = attach((builder) => builder.withGracefulClose());
  // Contents start hidden, so it is made visible first; otherwise 'none' would prove nothing.
  first.guest.style.display = '';
  service.destroy('one');
  expect([first.guest.isConnected, first.guest.style.display]).toEqual([true, 'none']);

  const second = attach();
  // By now "one" belongs to the second content. A late failure of the first must neither report an
  // outcome nor destroy its successor.
  first.guest.raise('load-failed', { url });
  // Even when the answer is false, the element is removed.
  answer(false);
  await vi.waitFor(() => expect(first.guest.isConnected).toBe(false));
  expect([first.outcomes, second.guest.isConnected]).toEqual([[], true]);
});

test('a shown content follows its latest anchor only, and loses the focus to a click elsewhere until it is hidden', () => {
  // Holds the callbacks of the observers still connected, so its size shows whether `show` and
  // `hide` let go of the old ones.
  const observers = new Set<() => void>();
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private readonly callback: () => void) {}
      observe = () => observers.add(this.callback);
      disconnect = () => observers.delete(this.callback);
    },
  );
  onTestFinished(() => void vi.unstubAllGlobals());
  const anchorAt = (rectangle: object) => ({ getBoundingClientRect: () => rectangle }) as Element;
  const rectangle = { top: 1, left: 2, width: 3, height: 4 };
  const { guest } = attach();
  service.show('one', anchorAt({ ...rectangle, top: 99 }));
  service.show('one', anchorAt(rectangle));
  // The second anchor returns this same object, so the change is what the next measurement sees: 3
  // becomes 30. The first anchor has a copy with top 99, which must not come back.
  rectangle.width = 30;
  for (const resized of observers) resized();
  expect(observers.size).toBe(1);
  expect(guest.style).toMatchObject({ display: '', top: '1px', left: '2px', width: '30px', height: '4px' });

  // The event has to bubble, because the service listens on the document.
  const click = (target: Element) => target.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }));
  click(guest);
  click(document.body);
  service.hide('one');
  click(document.body);
  // Of three clicks one counts: the first was inside the guest, the last came after `hide`. Two
  // calls of `show` must not leave two watches, or this would be two.
  expect(guest.blur).toHaveBeenCalledOnce();
  expect(observers.size).toBe(0);
});

test('requests go both ways: the first answer counts, and a newer question abandons the older', () => {
  const { guest } = attach();
  const answers = collect(service.invokeMessageChannelRequest('one', 'time', 'now?'));
  guest.say('other', 0);
  guest.say('time', 1);
  // The request took its one answer, 1, and no longer listens.
  guest.say('time', 2);
  expect(answers).toEqual([1]);

  const late = new Subject<string>();
  const handler = (body: unknown) => (body === 'slow' ? late.pipe(startWith('wait')) : of('quick'));
  collect(service.handleMessageChannelRequest('one', 'ask', handler));
  guest.say('ask', 'slow');
  // Replaces the slow question, whose 'wait' has already been sent; its 'too late' must not reach
  // the page.
  guest.say('ask', 'fast');
  late.next('too late');
  expect(guest.send.mock.calls).toEqual([
    ['time', 'now?'],
    ['ask', 'wait'],
    ['ask', 'quick'],
  ]);
});

test('an unknown id is ignored, but a request on it throws', () => {
  service.show('gone', document.body);
  service.destroy('gone');
  // The throw comes from the call itself, before anyone subscribes.
  expect(() => service.invokeMessageChannelRequest('gone', 'time')).toThrow("can't invoke event: time");
  expect(() => service.handleMessageChannelRequest('gone', 'ask', () => NEVER)).toThrow("can't handle event: ask");
});
