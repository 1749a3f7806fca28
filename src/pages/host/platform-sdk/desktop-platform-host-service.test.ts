/*
 * Plays a client in an iframe against the real service and client host, with the core, the feature
 * flags and the sound replaced by stubs. A test signs in, sends requests as message events and
 * reads the answers from a spy on the frame's postMessage. What matters is when answers stop:
 * after a sign-out, after the end of the frame's registration, or when the flag is off.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, type Observable, of, Subject, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FakeBridge } from '#pages/testing/fake-bridge';
import { type ClientMethod, type HostAnswer, sdkProtocol } from '#shared/platform-sdk/messages';
import { ClientFrames } from '../../plugins/sdk-host/client-frames';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { CoreGateway } from '../gateways/core-gateway';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { SoundService } from '../sound/sound-service';
import { DesktopPlatformHostService } from './desktop-platform-host-service';

const origin = 'https://client.example';

/** The service and the client host, with one registered frame. */
function setUp() {
  const bridge = new FakeBridge();
  const tryGetToken = vi.fn((): Observable<{ accessToken: string }> => of({ accessToken: 'token' }));
  const core = {
    login$: new Subject<void>(),
    loggedIn$: new BehaviorSubject(false),
    language$: new BehaviorSubject('en-US'),
    t1AuthorizedHttpClient: { authorizator: { tryGetToken } },
  };
  const getFeatures = vi.fn();
  const play = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      bridge.providers,
      { provide: CoreGateway, useValue: core },
      { provide: FeatureFlagsService, useValue: { getFeatures } },
      { provide: SoundService, useValue: { play } },
    ],
  });
  const service = TestBed.inject(DesktopPlatformHostService);
  service.initialize();

  const frame = document.body.appendChild(document.createElement('iframe'));
  const source = frame.contentWindow as Window;
  // Records the answers instead of delivering them. The frame's own window is the event source of
  // the requests, so answers and requests meet at the same object.
  const posted = vi.spyOn(source, 'postMessage').mockImplementation(() => {});
  const registration = TestBed.inject(ClientFrames).register(frame, origin).subscribe();
  onTestFinished(() => {
    service.dispose();
    frame.remove();
  });

  // Waits for dynamic imports under way to finish. Signing in and asking both go through it, so
  // that their effects can be checked right afterwards.
  const settle = () => vi.dynamicImportSettled();
  async function signIn(platformSdkSupport = true) {
    // The flag must be set before login$ fires, as the decision is made for each sign-in.
    getFeatures.mockReturnValue(of({ core: { platformSdkSupport } }));
    core.loggedIn$.next(true);
    core.login$.next();
    await settle();
  }
  /** @returns A look at the answers so far. */
  async function ask(method: ClientMethod, ...args: unknown[]) {
    // A fresh id keeps the answers of different requests apart. A request for a stream can get
    // many answers under one id, which is why a function is returned: called again later, it shows
    // those that came since.
    const id = crypto.randomUUID();
    dispatchEvent(new MessageEvent('message', { source, origin, data: { protocol: sdkProtocol, id, method, args } }));
    await settle();
    return () =>
      posted.mock.calls
        .map(([answer]) => answer as HostAnswer)
        .filter((answer) => answer.id === id)
        .map((answer) => ('value' in answer ? answer.value : 'failed'));
  }
  return { logger: bridge.logger, core, tryGetToken, play, registration, signIn, ask, settle };
}

test('each sign-in decides by its flag whether clients are served, by one client host', async () => {
  const { signIn, ask, logger } = setUp();
  for (const flag of [false, true, true, false]) {
    await signIn(flag);
    expect((await ask('authentication.getToken'))()).toEqual(flag ? ['token'] : []);
  }
  // Four sign-ins log just one creation, so the second sign-in with the flag on uses the host that
  // exists.
  expect(logger.info.mock.calls.flat()).toEqual([
    'Client Host created!',
    'Client Host disposed!',
    'Client Host disposed!',
  ]);
});

test.each(['sign-out', 'end of the registration'])('nothing follows the %s, also no late answer', async (end) => {
  const { signIn, ask, core, tryGetToken, registration, settle } = setUp();
  await signIn();
  // Keeps the token request open, so that its answer can be sent after the end. The language
  // stream has already answered once and could go on.
  const renewal = new Subject<{ accessToken: string }>();
  tryGetToken.mockReturnValueOnce(renewal);
  const tokens = await ask('authentication.getToken');
  const languages = await ask('i18n.language$');

  if (end === 'sign-out') core.loggedIn$.next(false);
  else registration.unsubscribe();
  renewal.next({ accessToken: 'late' });
  core.language$.next('de-DE');
  await settle();
  // The token request stays unanswered, the language stream keeps only its first value, and a new
  // request gets no answer at all.
  expect([tokens(), languages(), (await ask('authentication.getToken'))()]).toEqual([[], ['en-US'], []]);
});

test('a client learns that its call failed, and is served on', async () => {
  const { signIn, ask, tryGetToken, play } = setUp();
  await signIn();
  // Fails only once. The two requests that follow show that the error did not end the service for
  // this client.
  tryGetToken.mockReturnValueOnce(throwError(() => new Error('No provider')));
  expect((await ask('authentication.getToken'))()).toEqual(['failed']);
  expect((await ask('featureFlags.getSetFor', 'core'))()).toEqual([{ platformSdkSupport: true }]);
  // Sent without arguments, so that the default sound name applies.
  await ask('notification.playSound');
  expect(play.mock.calls).toEqual([['New message.wav']]);
});

test('toasts get the types of the host, and are reported when replaced or hidden', async () => {
  const { signIn, ask } = setUp();
  await signIn();
  const closed = await ask('toast.closedToasts$');
  await ask('toast.show', { id: 'first', type: 'error', content: 'Saved' });
  // Has the same content as the first toast, so the toast service removes that one, which must be
  // reported as closed.
  expect((await ask('toast.show', { id: 'second', type: 'success', content: 'Saved' }))()).toEqual(['second']);
  // "constructor" is a property that plain objects inherit. It must not pass for a known type,
  // hence the undefined below.
  await ask('toast.show', { id: 'odd', type: 'constructor', content: 'Odd' });
  let types: unknown[] = [];
  TestBed.inject(ToastNotificationService).toasts$.subscribe((toasts) => {
    types = toasts.map(({ type }) => type);
  });
  expect(types).toEqual(['blue', undefined]);
  await ask('toast.hide', 'second');
  // Polled, because the toast service runs close actions in a later timer, after the request to
  // hide has been answered.
  await expect.poll(closed).toEqual(['first', 'second']);
});

test('the context replays its latest data, to the latest subscription of a frame, and not to the next user', async () => {
  const { signIn, ask, core } = setUp();
  await signIn();
  // Two values are pushed before anyone subscribes; only the later one, 1, may be replayed.
  await ask('context.pushDataTo', 'key', 0);
  await ask('context.pushDataTo', 'key', 1);
  const beforeReload = await ask('context.subscribeTo', 'key');
  const afterReload = await ask('context.subscribeTo', 'key');
  const other = await ask('context.subscribeTo', 'other');
  await ask('context.pushDataTo', 'key', 2);
  // The second subscription to the same key takes the place of the first, as after a reload of the
  // frame, so the value 2 reaches only the second. The other key gets nothing.
  expect([beforeReload(), afterReload(), other()]).toEqual([[1], [1, 2], []]);

  core.loggedIn$.next(false);
  await signIn();
  const nextUser = await ask('context.subscribeTo', 'key');
  await ask('context.pushDataTo', 'key', 3);
  // The value 2 from before the sign-out is not replayed; the new subscription starts with what is
  // pushed after it.
  expect(nextUser()).toEqual([3]);
});
