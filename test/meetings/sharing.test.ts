/*
 * Shares a screen and then a window from a meeting, and judges the result by what can be seen:
 * colours on the desktop, colours in the stream and the places where clicks arrive. The first test
 * is one long sequence of border, strokes, an incoming call, erasing and crashes, in which a step
 * builds on what the previous ones left on the screen. The second compares the shared window with
 * its real size and name, and checks what the page learns of its own window.
 */
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { callFrom, Popup } from '../popup/popup-stage';
import { useDesktop } from '../support/desktop';
import { startProduct } from '../support/product';
import { openScreen } from '../support/screen-pixels';
import { crash, meetingWindows, startMeeting, windowsLabelled } from './stage';

const desktop = useDesktop();

/** In the meeting's page. */
declare const preloadedApi: { desktopCapturer: { getSources(options: object): Promise<{ id: string }[]> } };

const [emptyDesktop, border, attendeeBlue, presenterRed] = ['#000000', '#ffd37b', '#1e88e5', '#e53935'];
const overlayLabel = '[ScreenAnnotationWindow]';

/** The red, green and blue of the shared stream, at a point of the screen. */
const streamedAt = (meeting: Page, x: number, y: number) =>
  meeting.evaluate(
    (point) => {
      // Drawn at the size of the screen, so a point on the screen is the same point here, whatever
      // the size of the stream. The slice drops the alpha value.
      const context = new OffscreenCanvas(1600, 1000).getContext('2d');
      context?.drawImage(document.querySelector('#shared video') as HTMLVideoElement, 0, 0, 1600, 1000);
      return [...(context?.getImageData(point.x, point.y, 1, 1).data.slice(0, 3) ?? [])];
    },
    { x, y },
  );

test('a shared screen is marked, streamed and drawn on, and takes clicks except while the presenter draws', async () => {
  const product = await startProduct({ desktop });
  const screen = await openScreen(desktop.display);
  // Runs after a failed test too, so the connection to the screen does not stay open.
  onTestFinished(screen.close);
  const expectColour = (x: number, y: number, colour: string) => expect.poll(() => screen.colourAt(x, y)).toBe(colour);
  const mouse = (...steps: (string | number)[]) => desktop.run('xdotool', ...steps);
  // Undefined while there is no overlay, which is what the steps after a crash wait for.
  const overlay = async () => (await windowsLabelled(product, overlayLabel))[0];

  const meeting = await startMeeting(product);
  // Counted in the page beneath the overlay, so the number rises only when a click gets through to
  // it.
  await meeting.evaluate("window.clicks = 0; addEventListener('pointerdown', () => clicks++)");
  async function expectClickToPass(): Promise<void> {
    const before = await meeting.evaluate<number>('clicks');
    // Clicks anew at each try, since a click the overlay has swallowed does not come back. So the
    // count may rise by more than one.
    const clickAndCount = () => mouse('mousemove', 300, 200, 'click', 1).then(() => meeting.evaluate<number>('clicks'));
    await expect.poll(clickAndCount).toBeGreaterThan(before);
  }

  await meeting.click('#share');
  await meeting.getByRole('button', { name: 'Screen 1' }).click();
  // Column 2 has the colour of the border and column 4 no longer, so the border is three or four
  // pixels wide here.
  await expectColour(2, 500, border);
  await expectColour(1597, 997, border);
  await expectColour(4, 500, emptyDesktop);
  // The browser's bar lies at the upper edge, where a page has no buttons.
  await expect.poll(() => desktop.run('xwininfo', '-root', '-tree')).toMatch(/is sharing a window.*\+0$/m);
  // The border is part of the stream as well. Its red is 255 against 0 for the empty desktop, and
  // 200 leaves room for the inexact colours of a video.
  await expect.poll(async () => (await streamedAt(meeting, 1, 500))[0]).toBeGreaterThan(200);
  await expectClickToPass();

  await meeting.click('#draw');
  await meeting.getByText('Drag across the picture').waitFor();
  // Well-formed JSON, but nested 50,000 deep, which can exhaust the stack of a recursive reader.
  // The stroke sent next must still appear.
  const tooDeep = `{"id":${'['.repeat(50_000)}${']'.repeat(50_000)}}`;
  await meeting.evaluate(`preloadedApi.remote.ipcRenderer.sendAnnotatorMapEvent('${tooDeep}')`);
  // Points are fractions of the screen: the first line runs from 16, 50 to 800, 50, so 400, 50
  // lies on it and 400, 60 just below.
  const stroke = JSON.stringify({
    id: 'attendee',
    points: [
      [0.01, 0.05],
      [0.5, 0.05],
      [0.6, 0.4],
    ],
  });
  await meeting.evaluate(`preloadedApi.remote.ipcRenderer.sendAnnotatorMapEvent('${stroke}')`);
  await expectColour(400, 50, attendeeBlue);
  expect(await screen.colourAt(400, 60)).toBe(emptyDesktop);
  await expect.poll(async () => (await streamedAt(meeting, 400, 50))[2]).toBeGreaterThan(150);
  await expectClickToPass();

  async function clickPen(): Promise<void> {
    // The overlay lets the mouse through until the pointer is over the pen, so the click has to
    // wait for the change or it would land on what lies beneath.
    await mouse('mousemove', 1544, 944);
    await expect.poll(overlay).toMatchObject({ ignoresMouse: false });
    await mouse('click', 1);
  }
  await clickPen();
  const clicks = await meeting.evaluate('clicks');
  // A stroke from 300 to 30 at height 200, checked at 50, away from its ends. While the pen is on,
  // the overlay takes the pointer, so the page's count must stand still.
  await mouse('mousemove', 300, 200, 'mousedown', 1, 'mousemove', 30, 200, 'mouseup', 1);
  await expectColour(50, 200, presenterRed);
  expect(await meeting.evaluate('clicks')).toBe(clicks);
  const popup = new Popup(product, desktop);
  // The card of a call must remain clickable while the overlay takes the mouse for drawing.
  await product.notify(...callFrom('Amara'));
  await popup.click('Decline');
  await popup.shows();
  await clickPen();
  await expectClickToPass();

  await meeting.click('#erase');
  await expectColour(400, 50, emptyDesktop);
  await expectColour(50, 200, emptyDesktop);

  // The overlay crashes with the pen on, when it is taking the clicks. They must reach the meeting
  // again afterwards.
  await clickPen();
  for (const window of await windowsLabelled(product, overlayLabel)) await crash(product, window);
  await expect.poll(overlay).toBeUndefined();
  await expectClickToPass();

  await meeting.click('#draw');
  await meeting.click('#draw');
  await expect.poll(overlay).toMatchObject({ visible: true });
  // The sharing belongs to the meeting, so the overlay and the border have to go when the
  // meeting's window crashes.
  for (const window of await meetingWindows(product)) await crash(product, window);
  await expect.poll(overlay).toBeUndefined();
  await expectColour(2, 500, emptyDesktop);
  expect(product.log()).not.toMatch(/annotationWindow open \S*#/);
});

test('a window is shared at its own size and keeps its name; the page knows its window and hears it close', async () => {
  const product = await startProduct({ desktop });
  const meeting = await startMeeting(product);
  const { nativeId, bounds } = await product.mainWindow();
  const name = await desktop.run('xprop', '-id', nativeId, 'WM_NAME');
  // Goes to the page as source text, so it can use nothing from the scope of the test. String
  // turns both the stream and an error into text that can be returned.
  const takeScreen = async () => {
    const [source] = await preloadedApi.desktopCapturer.getSources({ types: ['screen'] });
    const video = { mandatory: { chromeMediaSource: 'desktop', chromeMediaSourceId: source?.id } };
    return navigator.mediaDevices.getUserMedia({ video } as object).then(String, String);
  };
  expect(await meeting.evaluate(`(${takeScreen})()`)).toContain('only once the user has clicked');
  await meeting.evaluate("preloadedApi.remote.ipcRenderer.sendScreenPreviewClear(new Event('click'))");

  await meeting.click('#share');
  await meeting.getByRole('button', { name: 'Orvane Kessa', exact: true }).click();
  await expect
    .poll(() => meeting.$eval('#shared video', (video: HTMLVideoElement) => [video.videoWidth, video.videoHeight]))
    .toEqual([bounds.width, bounds.height]);
  // Sharing must leave the title of the window as it was read before.
  expect(await desktop.run('xprop', '-id', nativeId, 'WM_NAME')).toBe(name);

  const [own] = await meetingWindows(product);
  const handle = await meeting.evaluate<string>('preloadedApi.remote.getWindowHandle()');
  // The handle is hexadecimal text with the lowest byte first: "0a00e002" reads as 0x02e0000a, the
  // number by which the desktop knows the window.
  expect(Buffer.from(handle, 'hex').readUInt32LE()).toBe(own?.nativeId);
  await meeting.evaluate("preloadedApi.remote.onCurrentWindowClose(() => preloadedApi.log(1, 'Leaving now'))");
  // Raises the event on the meeting's window; the line in the log is written by the page's own
  // callback, so it proves that the page was told.
  await product.raise(`window.${own?.id}`, 'close');
  await expect.poll(() => product.log()).toContain('[MeetingWindow] Leaving now');
});
