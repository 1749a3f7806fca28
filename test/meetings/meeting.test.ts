/*
 * Takes a signed-in user through meetings, the meeting history and a transcript, and checks which
 * pages get the token, the camera and the screen. The first test joins two meetings from the list
 * in the host page, shrinks and leaves them, and looks for cookies and the token after the
 * sign-out. The second opens a meeting from the history and a transcript beside it, then sends
 * both windows to a foreign host, where the same requests must be refused.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { useDesktop } from '../support/desktop';
import { signOut } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';
import { meetingPage, meetingWindows, windowsLabelled, withCamera } from './stage';

const desktop = useDesktop();

const row = (host: Page, title: string) => host.getByRole('listitem').filter({ hasText: title });

/** How a request of the page ends: with its value, or with "refused". */
const outcome = (page: Page, request: string) => page.evaluate(`${request}.then(String, () => 'refused')`);
/**
 * Kept as source text, because outcome puts .then behind it and runs the whole in the page.
 */
const camera = 'navigator.mediaDevices.getUserMedia({ video: true })';

test('meetings open side by side with token and camera, shrink to a tile, and end with the sign-out', async () => {
  const { product, host } = await startSignedIn('user', { desktop, ...withCamera() });
  await openTab(host, 'meetings');
  await row(host, 'Design review').getByRole('button', { name: 'Join' }).click();
  const review = await meetingPage(product);
  await row(host, 'Design review').getByText('In the meeting').waitFor();
  expect(await accessibilityFaults(host)).toEqual([]);
  expect(await review.innerText('#self figcaption')).toBe('Robin Ashby');
  // videoWidth stays 0 until the stream has delivered its size, and 0 does not end the wait, so
  // this goes on only with a real picture.
  await review.waitForFunction(() => document.querySelector<HTMLVideoElement>('#self video')?.videoWidth);
  // The camera is for the meeting alone: the host page is refused even while the meeting is using
  // it.
  expect(await outcome(host, camera)).toBe('refused');

  await row(host, 'Team stand-up').getByRole('button', { name: 'Join' }).click();
  const standUp = await meetingPage(product, 'standup');
  await row(host, 'Team stand-up').getByText('In the meeting').waitFor();
  await row(host, 'Design review').getByRole('button', { name: 'Show' }).click();
  // The review comes first in the list and was opened first, so "Show" has brought the older
  // window to the front.
  await expect.poll(() => meetingWindows(product)).toMatchObject([{ focused: true }, { focused: false }]);

  // The bounds are taken before the window shrinks, as expanding has to restore exactly these.
  const [{ nativeId = 0, bounds } = {}] = await meetingWindows(product);
  await review.click('#compact');
  // On the screen of 1600 pixels, 1214 + 336 = 1550 leaves 50 at the right, as at the top, and 336
  // by 189 is a picture of 16 to 9.
  const tile = { bounds: { x: 1214, y: 50, width: 336, height: 189 }, states: ['ABOVE'] };
  await expect.poll(() => desktop.window(nativeId)).toMatchObject(tile);
  // Asks for the tile although the window is one already. If that took the tile's bounds for the
  // normal ones, expanding would end at 336 by 189.
  await review.evaluate('preloadedApi.remote.ipcRenderer.sendEnableCompactMode(true)');
  await review.click('#expand');
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ bounds, states: [] });

  await row(host, 'Team stand-up').getByRole('button', { name: 'Leave' }).click();
  await row(host, 'Team stand-up').getByRole('button', { name: 'Join' }).waitFor();
  await expect.poll(() => standUp.isClosed()).toBe(true);
  // Leaving one meeting must not take the camera away from the other.
  expect(await outcome(review, camera)).toBe('[object MediaStream]');

  // Read while the meeting is still open, to search the log for it at the end.
  const token = await review.evaluate<string>('preloadedApi.remote.getAuthToken()');
  const cookieNames = async () => (await (await product.context()).cookies()).map(({ name }) => name);
  expect(await cookieNames()).toEqual(expect.arrayContaining(['aat', 'userCache']));
  const question = host.getByRole('alertdialog', { name: 'Leave the meeting?' });
  // Closing the main window asks first. After "Cancel" the meeting goes on, so the sign-out below
  // has to ask again.
  await product.send('window:close');
  await question.getByRole('button', { name: 'Cancel' }).click();
  // Awaited only after "Leave", because the question that the sign-out brings up has to be
  // answered in between.
  const signedOut = signOut(host);
  await question.getByRole('button', { name: 'Leave' }).click();
  await signedOut;
  await expect.poll(() => meetingWindows(product)).toEqual([]);
  // The cookies are read just once below, so the log must first report that they have been
  // removed.
  await expect.poll(() => product.log()).toContain('Meeting cookies were successfully removed');
  expect((await cookieNames()).filter((name) => ['aat', 'userCache'].includes(name))).toEqual([]);
  expect(product.log()).not.toContain(token);
});

test('the history keeps to its pages, and a transcript and a meeting keep their tokens from foreign ones', async () => {
  const { product, service, host } = await startSignedIn('user', { desktop, ...withCamera() });
  // pushState fires no popstate of its own, so the event is dispatched by hand to make the page
  // notice its new path.
  await host.evaluate(() => {
    history.pushState(null, '', 'main/plenova');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await host.getByRole('button', { name: 'Meeting history' }).click();
  const past = await product.page('/History.aspx');
  await past.getByText('Robin Ashby').waitFor();
  // The links lead to a download, to the outside or to another window, so the click does not wait
  // for this page to navigate.
  const follow = (name: string) => past.getByRole('link', { name }).first().click({ noWaitAfter: true });

  // The same link is followed twice, and the second download has to get a name of its own instead
  // of replacing the first.
  for (const file of ['office_network.mp3', 'office_network (1).mp3']) {
    await follow('Download recording');
    await expect.poll(() => existsSync(join(product.home.path, 'Downloads', file))).toBe(true);
  }
  await follow('Help');
  await expect.poll(() => product.home.opened()).toEqual(['https://support.orvane.example/help']);
  await follow('Meet again');
  const meeting = await meetingPage(product, '551-902-468');
  expect(past.url()).toContain('/History.aspx');
  await past.evaluate(() => void setTimeout(() => location.assign('/AccountManager/Logout.aspx')));
  await expect.poll(() => windowsLabelled(product, '[MeetingDashboardWindow]')).toEqual([]);

  const authToken = await meeting.evaluate<string>('preloadedApi.remote.getAuthToken()');
  // Both & and = have a meaning in a query, so the id arrives whole only if it is encoded, as
  // a%26b%3Dc.
  const callId = 'a&b=c';
  await product.notify('transcripts:open-transcripts', { callId, authToken, url: service.origin });
  const transcript = await product.page('/tr?callId=a%26b%3Dc&callStatus=Active');
  await transcript.getByText('I was charged twice').waitFor();
  for (const status of ['OnHold', 'Ended']) {
    await product.notify('transcripts:update-transcripts-status', { callId, status });
    await transcript.getByText(status, { exact: true }).waitFor();
  }

  // The service's own port under another host name: the page does load, but it counts as foreign.
  const stranger = `http://stranger.localhost:${service.port}/`;
  for (const page of [meeting, transcript]) await page.goto(stranger);
  // The third request names a screen directly in getUserMedia, so it does not depend on getSources
  // having been answered.
  const requests = [
    'preloadedApi.remote.getAuthToken()',
    "preloadedApi.desktopCapturer.getSources({ types: ['screen'] })",
    "navigator.mediaDevices.getUserMedia({ video: { mandatory: { chromeMediaSource: 'desktop', chromeMediaSourceId: 'screen:0' } } })",
    camera,
  ];
  for (const request of requests) expect(await outcome(meeting, request), request).toBe('refused');
  expect(await meeting.evaluate('typeof navigator.mediaDevices.getDisplayMedia')).toBe('undefined');
  expect(await outcome(transcript, 'preloadedApi.getAuthToken()')).toBe('refused');

  // Registered by the foreign page. If the new token were sent to it, the title would turn into
  // "heard".
  await meeting.evaluate("preloadedApi.remote.onAuthTokenUpdated(() => (document.title = 'heard'))");
  await product.notify('meeting:auth-token-updated', 'next');
  // Messages keep their order, so these answers come after it.
  for (const page of [host, meeting]) await page.evaluate('preloadedApi.windowManagement.isVisible()');
  expect(await meeting.title()).toMatch(/^Portal/);

  // The page passes the id of the main window, but it is the meeting's window that has to close;
  // the sign-out that follows still needs the host page.
  await meeting.evaluate(`preloadedApi.windowManagement.destroy({ windowId: ${(await product.mainWindow()).id} })`);
  await expect.poll(() => meetingWindows(product)).toEqual([]);
  await signOut(host);
  await expect.poll(() => transcript.isClosed()).toBe(true);
});
