/*
 * Follows meeting links as a guest, across a sign-in and as a signed-in user, and checks which
 * window opens and what the user is told if none can. A link comes with the first start or through
 * follow, which launches the program again on the same home while the first instance goes on
 * running. The last test opens and ends meetings in rounds and compares windows and renderer
 * processes with the counts from before.
 */
import { expect, test } from 'vitest';
import { localMeetingHost } from '#shared/service-api/local-service';
import { accessibilityFaults } from '../support/accessibility';
import { launchProduct, type RunningProduct, startProduct } from '../support/product';
import { signIn, signOut } from '../support/sign-in';
import { startSignedIn } from '../support/signed-in';
import { crash, designReview, meetingPage, meetingUrl, meetingWindows, startMeeting } from './stage';

/**
 * Waits for the launched process to exit, not for the running product to act on the link, so
 * callers still have to wait for the effect.
 */
const follow = ({ home }: RunningProduct, link: string) => launchProduct({ home, args: [link] }).exited;

test('a guest joins by the link that starts the application, or by a code, and is told what fails', async () => {
  const product = await startProduct({ args: [`vossa://${localMeetingHost}/${designReview}`] });
  const host = await product.hostPage();
  const meeting = await meetingPage(product);
  expect(meeting.url()).toContain('?lang=en-US');
  expect(await meeting.innerText('#self figcaption')).toBe('Guest');
  await host.getByText('The meeting is open in its own window.').waitFor();
  expect(await accessibilityFaults(host)).toEqual([]);

  // A function cannot be copied into a message between processes. The log must have a record of
  // that call all the same, with a note on the failed extraction, after the ordinary error with
  // its text "broke".
  await meeting.evaluate("console.error('Something', new TypeError('broke')); console.error('Uncopyable', () => {})");
  await expect
    .poll(() => product.log())
    .toMatch(/Unhandled meeting error.*broke.*Uncopyable.*exception in extracting/s);
  expect(await meeting.evaluate('preloadedApi.remote.capturePage()')).toMatch(/^data:image\/png;base64,/);

  for (const window of await meetingWindows(product)) await crash(product, window);
  await host.getByText('The meeting could not be shown').waitFor();
  expect(await meetingWindows(product)).toEqual([]);

  await host.getByLabel('Meeting link or code').fill('000-000-000');
  await host.keyboard.press('Enter');
  await expect.poll(() => product.log()).toMatch(/Meeting window failed to load.*404/);
  expect(await meetingWindows(product)).toEqual([]);

  // The host is not that of the meetings, so the user is told so, and the query of the link must
  // stay out of the log.
  await follow(product, 'vossa://stranger.example/123-456-789?secret=1');
  await host.getByText('This link does not lead to a meeting').waitFor();
  expect(product.log()).not.toContain('secret=1');

  // After the failures, this one sets "Cache-Control" for all windows.
  await startMeeting(product);
  await host.getByRole('link', { name: 'Back to sign-in' }).click();
  await signIn(product);
  await host.waitForSelector('app-chat-screen .strell-row');
  expect(await product.quit()).toBe(0);
});

test('a sign-in leads into no meeting that the guest has left, but into one whose page asked for it', async () => {
  const product = await startProduct({ args: ['--call-mode=webRtc', `vossa://${localMeetingHost}/${designReview}`] });
  const host = await product.hostPage();
  const signInAfter = async (lastClick: string) => {
    const meeting = await meetingPage(product);
    // The wait for "close" begins together with the click, since an event that came earlier would
    // be missed. The timeout lets evaluate return before the window goes away.
    await Promise.all([meeting.waitForEvent('close'), meeting.evaluate(`void setTimeout(() => ${lastClick})`)]);
    await host.getByRole('link', { name: 'Back to sign-in' }).click();
    await signIn(product);
    await host.waitForSelector('app-chat-screen .strell-row');
  };
  await signInAfter("document.getElementById('end').click()");
  expect(await meetingWindows(product)).toEqual([]);

  // Signed out again, so that the same link is followed as a guest once more.
  await signOut(host);
  await follow(product, `vossa://${localMeetingHost}/${designReview}`);
  // Here the page itself asks for the sign-in instead of ending the meeting, so the meeting has to
  // come back afterwards, under the user's name and no longer as "Guest".
  await signInAfter('preloadedApi.remote.ipcRenderer.sendAuthorizationRequest()');
  expect(await (await meetingPage(product)).innerText('#self figcaption')).toBe('Robin Ashby');
});

test("a user's link opens with their token, and twenty meetings leave nothing behind", async () => {
  const { product, host } = await startSignedIn();
  await follow(product, `vossa://${localMeetingHost}/standup`);
  const meeting = await meetingPage(product, 'standup');
  expect(await meeting.innerText('#self figcaption')).toBe('Robin Ashby');
  await Promise.all([meeting.waitForEvent('close'), meeting.evaluate('preloadedApi.windowManagement.close()')]);
  await follow(product, 'vossa://stranger.example/standup');
  await host.getByText('This link does not lead to a meeting').waitFor();

  const renderers = () => product.home.processes().filter(({ command }) => command.includes('--type=renderer')).length;
  // Counted after one meeting has come and gone, so whatever the first meeting sets up for good is
  // part of the baseline.
  const before = { windows: (await product.get<unknown[]>('windows')).length, renderers: renderers() };
  const ids = ['a', 'b', 'c', 'd', 'e'];
  // match gives null, not an empty list, as long as no meeting has loaded.
  const loaded = () => product.log().match(/send event.*meeting:loaded-successfully/g)?.length ?? 0;
  for (let round = 1; round <= 4; round++) {
    for (const meetingId of ids) {
      // The five meetings share one address and differ in their id alone, so the id must be what
      // keeps their windows apart.
      await product.notify('meeting:start-meeting', { meetingId, loginUrl: meetingUrl(designReview), title: '' });
    }
    // The 1 stands for the stand-up above, which is in the log already: after the second round the
    // count has to be 1 + 2 * 5 = 11. No meeting is ended before the five have loaded.
    await expect.poll(loaded, { timeout: 45_000 }).toBe(1 + round * ids.length);
    for (const meetingId of ids) await product.notify('meeting:end-meeting', { meetingId });
    await expect.poll(() => meetingWindows(product)).toEqual([]);
  }
  await expect.poll(() => product.get('windows')).toHaveLength(before.windows);
  // The browser keeps one process in reserve, at times.
  await expect.poll(renderers).toBeLessThanOrEqual(before.renderers + 1);
  // Node prints this warning when more than ten listeners for one event gather on an emitter, so
  // twenty meetings are enough to show one listener left behind by each.
  expect(product.output).not.toContain('MaxListenersExceededWarning');
}, 180_000);
