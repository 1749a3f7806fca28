/*
 * Runs the whole meeting plugin against fake windows, a fake session and a fake clock. A test
 * plays the host with hostSends, a page with script.send and the shell with raise, then checks the
 * windows, what the host heard and what the pages received. Most tests begin with start(), which
 * already reports the host as listening; the one on links leaves that out to see records being
 * held. Time passes only when a test advances it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { disposeAllSubscriptions } from '../../subscriptions/subscription-registry';
import { app, desktop, displayAt, type FakeWindow, session } from '../testing/fake-windows';
import { startPlugin } from '../testing/plugin-stage';
import { WindowLabels } from './constants';
import { meetingPlugin } from './meeting-plugin';

// Vitest hoists this call above the imports, so the plugin's own import of '#shell' gets the same
// fakes that the tests look at.
vi.mock('#shell', () => import('../testing/fake-windows'));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const meeting = (meetingId: string) => ({
  meetingId,
  loginUrl: `https://vossa.com/${meetingId}`,
  title: '',
  authToken: 'first',
});

function start(...options: [environment?: 'Citrix']) {
  const stage = startPlugin(meetingPlugin, ...options);
  // Opens the notification queue, so that hostHeard fills at once instead of after a later event.
  stage.hostSends('ipc:initialized');
  // Returns the newest window of the stage, whether or not this request made one. Where no window
  // is made, an older one comes back, and some tests use just that as their proof.
  const join = (meetingId = 'a') => {
    stage.hostSends('meeting:start-meeting', meeting(meetingId));
    return stage.newest();
  };
  return { ...stage, join, heardTypes: () => stage.hostHeard.map(([type]) => type) };
}

describe('meeting windows', () => {
  test("a guest's window shows once it is ready, at 80 % of the main window; a second request makes no other", () => {
    const { join, status, heardTypes } = start();
    status.next('NotAuthenticated');
    const window = join();
    // 801 is the rounded share of a main window 1001 wide: 1001 × 0.8 = 800.8.
    expect(window).toMatchObject({ visible: false, bounds: { width: 801, height: 720 } });
    window.raise('ready-to-show');
    expect(window.visible).toBe(true);
    // The second request focuses the existing window and reports it as loaded once more, hence the
    // two equal events below.
    expect(join()).toBe(window);
    expect(window.focused).toBe(true);
    expect(heardTypes()).toEqual(['meeting:loaded-successfully', 'meeting:loaded-successfully']);
  });

  test('a window stays away until its page has drawn something by which it can be moved and closed', () => {
    const window = start().join();
    expect(window.visible).toBe(false);
    // Here the page's did-appear shows the window, without any ready-to-show from the window
    // itself.
    window.page.raise('did-appear');
    expect(window.visible).toBe(true);
  });

  test.each([
    'http://vossa.com/a',
    'https://vossa.com.stranger.example/a',
    'https://vossa.com@stranger.example/',
    'file:///a',
  ])('%s opens no window', (loginUrl) => {
    // A refused address is answered to the host with can-not-load alone. No did-meeting-left comes
    // first, since no window was made.
    const { hostSends, open, heardTypes } = start();
    hostSends('meeting:start-meeting', { ...meeting('a'), loginUrl });
    expect(open(WindowLabels.Meeting)).toEqual([]);
    expect(heardTypes()).toEqual(['meeting:can-not-load']);
  });

  // Builds a step that reports a failed load for a given code, address and frame, to be run on the
  // window under test.
  const failedLoad = (code: number, url: string, isMainFrame: boolean) => (window: FakeWindow) =>
    window.page.raise('did-fail-load', code, 'failed', url, isMainFrame);
  // The last column says whether the window must be destroyed. While it loads, a failure in a
  // frame of the service's host is fatal and one in a foreign frame is not. Both cases with code
  // -3 leave the window open, even the one in the main frame.
  test.each([
    [
      'a later page answers 500',
      (window: FakeWindow) => window.page.raise('did-navigate', 'https://vossa.com/b', 500, ''),
      true,
    ],
    ['a frame of its host fails', failedLoad(-105, 'https://www.vossa.com/frame', false), true],
    [
      'a frame of its host fails while it runs',
      (window: FakeWindow) => {
        // Once the window is ready, a failing frame of the same host no longer closes it.
        window.raise('ready-to-show');
        failedLoad(-27, 'https://vossa.com/frame', false)(window);
      },
      false,
    ],
    ['a load without an address fails', failedLoad(-105, '', false), true],
    ['the host to which it was sent on fails', failedLoad(-105, 'https://stranger.example/', true), true],
    ['nothing answers', () => vi.advanceTimersByTime(30_000), true],
    ['a foreign frame fails', failedLoad(-105, 'https://stranger.example/', false), false],
    ['a link leads to a download', failedLoad(-3, 'https://vossa.com/minutes.pdf', true), false],
    ['a frame is removed while it loads', failedLoad(-3, 'https://vossa.com/frame', false), false],
    [
      'it runs, though a picture never arrives',
      (window: FakeWindow) => {
        // This request counts as a sign of life through cameToLife, so the limit that closes a
        // silent page after 30 seconds no longer applies, although ready-to-show never came.
        window.script.send('plenova:client:get-supported-features');
        vi.advanceTimersByTime(60_000);
      },
      false,
    ],
    [
      'it has loaded long ago',
      (window: FakeWindow) => window.raise('ready-to-show') && vi.advanceTimersByTime(60_000),
      false,
    ],
  ])('when %s', (_case, happen, fails) => {
    const { join, hostHeard } = start();
    const window = join();
    happen(window);
    expect(window.destroyed).toBe(fails);
    if (!fails) return;
    // The order matters: the host first hears that the meeting was left, then gets the whole
    // meeting back with the failure.
    expect(hostHeard).toEqual([
      ['meeting:did-meeting-left', { meetingId: 'a' }],
      ['meeting:can-not-load', meeting('a')],
    ]);
  });

  test("leaving asks the service's page to end, and closes a stranger's", () => {
    const { join, hostSends } = start();
    const [own, strange] = [join('a'), join('b')];
    // The fake page has moved on to a foreign host, so it gets no end-meeting message and its
    // window is closed directly. The page of the service is asked and stays open until it acts.
    strange.page.url = 'https://stranger.example/';
    for (const meetingId of ['a', 'b']) hostSends('meeting:end-meeting', { meetingId });
    expect(own.page.received).toEqual([['plenova:client:end-meeting', { skipConfirmation: true }]]);
    expect([own.destroyed, strange.destroyed]).toEqual([false, true]);
  });

  test('a meeting that is joined while it leaves opens again once its window is gone, even if that hangs', () => {
    const { join, hostSends, open, heardTypes, forgetLink } = start();
    const leave = () => hostSends('meeting:end-meeting', { meetingId: 'a' });
    const [first, hung] = [join(), join('hung')];
    leave();
    first.raise('ready-to-show');
    // The join is for 'a', which is leaving. No window is made, so the newest is still the one
    // called hung, and the old window is not brought to the front. Its ready-to-show a line
    // earlier is not reported as loaded either.
    expect([join(), first.focused]).toEqual([hung, false]);
    first.destroy();
    const second = open(WindowLabels.Meeting).at(-1);
    expect(second?.page.url).toBe('https://vossa.com/a');

    // This puts the meeting into the Leaving state from the page's side, so the join that follows
    // has to wait for the window to go.
    hung.script.send('plenova:client:host-meeting-ending');
    join('hung');
    // The window does not close by itself, so it is destroyed after the ten seconds. The count of
    // two is the reopened 'a' and the reopened 'hung'.
    vi.advanceTimersByTime(10_000);
    expect([hung.destroyed, open(WindowLabels.Meeting).length]).toEqual([true, 2]);

    second?.script.send('plenova:client:authorization-request');
    leave();
    // In order: the first window is gone, the hung page announces its end, the hung window is
    // removed, and the leave request after the sign-in request is answered with another left.
    expect(heardTypes()).toEqual(
      ['left', 'ended', 'left', 'left'].map((happened) => `meeting:did-meeting-${happened}`),
    );
    expect(forgetLink).not.toHaveBeenCalled();
  });

  test('a new host page hears of the meetings that are open', () => {
    const { join, hostSends, hostHeard } = start();
    join('a').raise('ready-to-show');
    join('still loading');
    // Empties the recorded array in place, so that the stage goes on writing to the same one and
    // only what follows the second ipc:initialized is compared.
    hostHeard.length = 0;
    hostSends('ipc:initialized');
    // 'still loading' is missing from the answer because its window has not become ready.
    expect(hostHeard).toEqual([['meeting:loaded-successfully', { meetingId: 'a' }]]);
  });

  test('the cache is bypassed only after a page that never came to life', () => {
    const { join } = start();
    // Reads the header names from the options of the page's first load call, and yields an empty
    // list if there was none.
    const headers = (window: FakeWindow) => Object.keys(window.page.load.mock.calls[0]?.[1]?.headers ?? {});
    expect(headers(join('a'))).toEqual(['Accept-Language']);
    // Window 'a' has sent no sign of life, so 'b' loads with Cache-Control. After 'b' asks for its
    // features, 'c' is back to the language header alone.
    const second = join('b');
    expect(headers(second)).toEqual(['Accept-Language', 'Cache-Control']);
    second.script.send('plenova:client:get-supported-features');
    join('c');
    expect(session.setHeaders).toHaveBeenLastCalledWith({ 'Accept-Language': 'de-DE' });
  });

  test("an error's addresses are logged without what they carry", () => {
    const { hostSends, logger } = start();
    const address = 'https://vossa.com/a?launchToken=secret';
    const error = { errormessage: `${address} failed`, stack: `Error\n    at ${address}:3:4` };
    // The address with its token stands in three places: as the source, in the error's message and
    // in its stack. All of them have to lose the query before they reach the log.
    hostSends('meeting:error', ['Failed', address, 3, 4, error]);
    expect([logger.count('https://vossa.com/a'), logger.count('secret')]).toEqual([1, 0]);
  });

  test('a virtual desktop offers no annotation', () => {
    // The environment given to start makes the comparison with 'Non-VDI' fail, which turns
    // annotation off. The other answers do not depend on it.
    const window = start('Citrix').join();
    window.script.send('plenova:client:get-supported-features');
    expect(window.page.received).toMatchObject([
      ['plenova:client:supported-features', { annotation: false, isAuthenticated: true }],
    ]);
  });

  test('a new token reaches every page, and an empty one none', async () => {
    const { join, hostSends } = start();
    const pages = [join('a'), join('b')];
    // Two updates go out, but each page may receive only one message. The query below then shows
    // that the stored token is also still 'second'.
    for (const token of ['second', '']) hostSends('meeting:auth-token-updated', token);
    for (const { page, script } of pages) {
      expect(page.received).toEqual([['meeting:auth-token-updated', { token: 'second' }]]);
      expect(await script.invoke('meeting:get-auth-token')).toBe('second');
    }
  });

  test('a page that needs a sign-in gives way to the main window, and the host hears of it when it asks', () => {
    const { join, main, hostHeard, hostSends } = start();
    const window = join();
    const check = () => hostSends('meeting:check-meeting', { meetingId: 'a' });
    // The window is open at this point, so the check yields no event. The same check after the
    // window has gone yields did-meeting-left.
    check();
    window.script.send('plenova:client:authorization-request');
    // The host has heard nothing yet, although the window is destroyed. It learns of it only
    // through its next check.
    expect([window.destroyed, main.focused, hostHeard]).toEqual([true, true, []]);
    check();
    expect(hostHeard).toEqual([['meeting:did-meeting-left', { meetingId: 'a' }]]);
  });

  // An empty object is the base case: a guest, no main window, one loaded meeting. Each other row
  // changes one condition, and the last column says whether the application must quit.
  test.each([
    ['nothing else is left', {}, true],
    ['the main window is there', { keepsMain: true }, false],
    ['another meeting is open', { hasOther: true }, false],
    ['it had not loaded', { isLoading: true }, false],
    ['it was leaving', { isLeaving: true }, true],
    ['the user is signed in', { isSignedIn: true }, false],
    ['the sign-out closes it', { bySignOut: true }, false],
  ])("a guest's meeting closes and %s", (_case, given: Record<string, boolean>, quits) => {
    const { join, main, status, hostSends } = start();
    status.next(given.isSignedIn ? 'Authenticated' : 'NotAuthenticated');
    if (!given.keepsMain) main.destroy();
    if (given.hasOther) join('b');
    const window = join();
    if (!given.isLoading) window.raise('ready-to-show');
    if (given.isLeaving) hostSends('meeting:end-meeting', { meetingId: 'a' });
    if (given.bySignOut) hostSends('meeting:logout');
    window.destroy();
    // Number turns the flag into the expected count of quit calls, 1 or 0, so a second call would
    // fail the test too.
    expect(app.quit.mock.calls).toHaveLength(Number(quits));
  });

  test('a cookie that stays is not reported as removed', async () => {
    const { logger } = start();
    session.cookies.list.mockResolvedValueOnce([
      { name: 'aat', value: '', domain: '.vossa.com', path: '/', secure: true },
    ]);
    // The refusal makes Promise.all in clearMeetingCookies reject. Its catch logs the error, and
    // dispose still resolves, as the await below requires.
    session.cookies.remove.mockRejectedValueOnce(new Error('refused'));
    await meetingPlugin.dispose();
    expect([logger.count('successfully removed'), logger.count('Failed to clear')]).toEqual([0, 1]);
  });

  test('activation restores the meetings in order, once the main window has the focus', () => {
    const { join, main } = start();
    const all = [join('a'), join('b')];
    for (const window of all) window.minimize();
    // advanceTimersByTime returns vi, which is truthy, so the part after && runs and gives the
    // state after the wait.
    const minimizedAfter = (ms: number) => vi.advanceTimersByTime(ms) && all.map(({ minimized }) => minimized);
    app.emit('activate');
    // Without focus on the main window nothing is restored, even after 100 ms. After it, 'a'
    // returns within 5 ms and 'b' within the next 10, so the two are staggered and not restored
    // together.
    expect(minimizedAfter(100)).toEqual([true, true]);
    main.raise('focus');
    expect(minimizedAfter(5)).toEqual([false, true]);
    expect(minimizedAfter(10)).toEqual([false, false]);
  });

  test('twenty meetings with overlay and border leave no timer or permission, and no more listeners than one', () => {
    // Opens and destroys the given number of meetings one after another and returns what the
    // registry still held. A listener left behind by each meeting would make the run of twenty
    // differ from the run of one.
    const leftAfter = (count: number) => {
      const { join } = start();
      for (let index = 0; index < count; index++) {
        const window = join();
        window.page.raise('did-navigate', 'https://meeting.vossa.com/a', 200, '');
        window.script.send('sa-screen-preview-create');
        window.script.send('sa-screen-id', { id: 'screen:1' });
        window.destroy();
      }
      expect([vi.getTimerCount(), session.mediaGrants.size]).toEqual([0, 0]);
      return disposeAllSubscriptions().beforeDispose;
    };
    expect(leftAfter(20)).toEqual(leftAfter(1));
  });
});

test("of a guest's links the latest waits for the status and for the host; a foreign one is refused", () => {
  // Uses startPlugin directly, because start() would report the host as listening and nothing
  // would be held.
  const { follow, status, hostSends, hostHeard, logger } = startPlugin(meetingPlugin);
  follow('vossa.com/earlier');
  follow('vossa.com/later?key=secret');
  // Both links came before a status was known. The switch to the later link drops the wait for the
  // earlier one, so only 'later' goes on, and the queue then holds it until ipc:initialized.
  status.next('NotAuthenticated');
  expect(hostHeard).toEqual([]);

  hostSends('ipc:initialized');
  const loginUrl = 'https://vossa.com/later?key=secret&lang=de-DE';
  // splice(0) returns the records and empties the array, so the comparison further down sees only
  // later ones. The language was added to the address, while the meeting id has no query.
  expect(hostHeard.splice(0)).toEqual([
    ['meeting:handle-launch-token', { loginUrl }],
    ['meeting:open-meeting-without-authorization', { meetingId: 'https://vossa.com/later', loginUrl }],
  ]);

  // The first link is no address and the second is foreign, so both are refused. The third already
  // names a language, and ja-JP is kept instead of de-DE being added.
  for (const link of ['no address?key=secret', 'stranger.example/a', 'HTTPS://vossa.com/a?lang=ja-JP']) follow(link);
  status.next('Authenticated');
  // For a signed-in user the service drops the link, so this one adds no record to the four below.
  follow('vossa.com/signed-in');
  expect(hostHeard).toMatchObject([
    ['meeting:can-not-load', {}],
    ['meeting:can-not-load', {}],
    ['meeting:handle-launch-token', { loginUrl: 'HTTPS://vossa.com/a?lang=ja-JP' }],
    ['meeting:open-meeting-without-authorization', {}],
  ]);
  expect(logger.count('secret')).toBe(0);
});

describe('compact mode', () => {
  // Sends the command and then advances by 0 ms, which lets pending promises finish without moving
  // the clock.
  async function setCompact(window: FakeWindow, enabled: boolean): Promise<void> {
    window.script.send('meeting:enable-compact-mode', { enabled });
    await vi.advanceTimersByTimeAsync(0);
  }

  test('a maximized window in full screen comes back as it was, also after a second request', async () => {
    const window = Object.assign(start().join(), { maximized: true, isFullScreen: true });
    const bounds = window.setPosition(2000, 100);
    await setCompact(window, true);
    // By now the window is neither maximized nor in full screen. Saving its state again here would
    // lose the one to return to.
    await setCompact(window, true);
    // The second display spans x from 1920 to 4480. The tile starts at 4094 and ends at 4430,
    // which leaves 50 on the right and 50 at the top.
    const tile = { x: 1920 + 2560 - 336 - 50, y: 50, width: 336, height: 189 };
    expect(window).toMatchObject({ bounds: tile, maximized: false, isFullScreen: false, level: 'pop-up-menu' });
    await setCompact(window, false);
    expect(window).toMatchObject({ bounds, maximized: true, isFullScreen: true, level: undefined });
  });

  test('a window that is to come back while it still leaves full screen comes back all the same', async () => {
    const window = Object.assign(start().join(), { isFullScreen: true });
    const { bounds } = window;
    // Sent without waiting, unlike setCompact, so that the request to come back arrives while the
    // change is still under way.
    window.script.send('meeting:enable-compact-mode', { enabled: true });
    await setCompact(window, false);
    expect(window).toMatchObject({ bounds, isFullScreen: true, level: undefined });
  });

  test('a tile that was dragged to another display grows there, to the minimum size', async () => {
    const window = start().join();
    await setCompact(window, true);
    // x = 3000 lies on the display that begins at 1920, so the window grows there and not where it
    // was before it became a tile.
    window.setPosition(3000, 500);
    await setCompact(window, false);
    expect(window.bounds).toEqual({ x: 1920, y: 0, width: 770, height: 720 });
    expect(window.center).toHaveBeenCalled();
  });
});

describe('overlay and border', () => {
  // Joins a meeting, lets its page share the second display and makes the overlay ready. Data
  // given here overrides the defaults of the screen-id message.
  function share(data: object = {}) {
    const stage = start();
    const window = stage.join();
    window.script.send('sa-screen-id', { id: 'screen:2', presenterCanAnnotate: true, ...data });
    const overlay = stage.newest();
    overlay.raise('ready-to-show');
    return { ...stage, window, overlay };
  }

  test('one overlay lies on the shared display, lets clicks through, stays on top and gets the strokes', () => {
    const { window, overlay, newest } = share({ isSharingAppScreen: true });
    // A second screen id from the same page makes no further window. The overlay stays the newest
    // one and keeps its place on display 2.
    window.script.send('sa-screen-id', { id: 'screen:1' });
    for (const stroke of ['{"id":7}', 'no JSON']) window.script.send('sa-map-event', stroke);
    vi.advanceTimersByTime(300);
    expect(newest()).toBe(overlay);
    // The overlay starts one pixel inside the display at 1920, 0 and is one pixel smaller each
    // way: 2560 × 1440 becomes 2559 × 1439.
    expect(overlay).toMatchObject({
      bounds: { x: 1921, y: 1, width: 2559, height: 1439 },
      ignoresMouse: true,
      level: 'screen-saver',
    });
    // presenterCanAnnotate arrives as false although share() sends true, because an application is
    // being shared. The stroke that is no JSON is dropped, and the valid one gains the display's
    // physical size.
    expect(overlay.page.received).toMatchObject([
      [
        'initialize-presenter',
        { id: '2', windowId: window.page.id, presenterCanAnnotate: false, sharedAppId: 'screen:2' },
      ],
      ['add-coordinate', { id: 7, physicalWidth: 2560, physicalHeight: 1440 }],
    ]);
    expect(window.page.received).toEqual([['sa-window-created']]);
  });

  test('it follows its display, and only another size is announced', () => {
    const { window, overlay } = share();
    desktop.emit('display-metrics-changed', {}, displayAt('2', 2000, 2560, 1440));
    // Moving the display from 1920 to 2000 moves the overlay to 2001. The single message is still
    // sa-window-created, since the size is the same.
    expect([overlay.bounds.x, window.page.received.length]).toEqual([2001, 1]);
    desktop.emit('display-metrics-changed', {}, displayAt('2', 2000, 1280, 720));
    expect(overlay.bounds).toEqual({ x: 2001, y: 1, width: 1279, height: 719 });
    expect(window.page.received.at(-1)).toEqual(['sa-window-display-changed']);
    expect(overlay.page.received.at(-1)?.[0]).toBe('reset-pen-position');
  });

  test("the presenter's actions reach the meeting that they name, and no other", () => {
    const { window, overlay, stored } = share();
    const windowId = window.page.id;
    overlay.script.send('sa-presenter-color-updated', { windowId, updatedColor: 'red' });
    // No meeting has the window id 1, so 'blue' is neither passed on nor stored. The check below
    // finds 'red'.
    overlay.script.send('sa-presenter-color-updated', { windowId: 1, updatedColor: 'blue' });
    overlay.script.send('sa-toggle-presenter', { windowId, presenterAnnotationEnabled: true });
    overlay.script.send('sa-app-shutdown', { windowId });
    // slice(1) skips sa-window-created, which the page got when the overlay opened.
    expect(window.page.received.slice(1)).toEqual([
      ['sa-presenter-toggle-color'],
      ['sa-presenter-toggle-annotation', true],
      ['plenova:client:end-meeting', { skipConfirmation: false }],
    ]);
    expect(stored.get('annotationPenColor')).toBe('red');
  });

  test('the border moves between displays, and both go with the page that asked, not with another', () => {
    const { window, overlay, join, newest } = share();
    window.script.send('sa-screen-preview-create');
    const border = newest();
    // The border follows from display 1 to display 2. The unknown id leaves it there, as the
    // bounds at x = 1920 show.
    for (const id of ['screen:1', 'screen:2', 'screen:unknown'])
      window.script.send('sa-screen-preview', { id, strokeWidth: null });
    expect(border).toMatchObject({ visible: true, ignoresMouse: true, bounds: { x: 1920, width: 2560 } });
    window.script.send('sa-screen-preview-clear');
    expect(border.visible).toBe(false);

    // The end of another meeting touches neither window. A navigation of the page that asked is
    // enough to remove both, even on the same host.
    join('b').destroy();
    expect([overlay.destroyed, border.destroyed]).toEqual([false, false]);
    window.page.raise('did-navigate', 'https://vossa.com/thanks', 200, '');
    expect([overlay.destroyed, border.destroyed]).toEqual([true, true]);
  });

  test.each([
    ['6.1.7601', false, 'sa-win7-aero-disabled'],
    ['6.1.7601', true, 'sa-can-host-annotation'],
    ['10.0', false, 'sa-can-host-annotation'],
  ])('Windows %s, composition %s: %s', (systemVersion, composition, answer) => {
    // Both values are set before start(), so the plugin meets them from the beginning. Composition
    // decides the answer only for 6.1; in the row for 10.0 it is off and hosting is still
    // possible.
    Object.assign(app, { systemVersion });
    desktop.compositionEnabled.mockReturnValue(composition);
    const { script, page } = start().join();
    script.send('sa-can-host-annotation');
    expect(page.received.map(([channel]) => channel)).toEqual([answer]);
  });
});
