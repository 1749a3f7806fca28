/*
 * Draws strokes through the annotator call of the meeting's page and, for comparison, fills a
 * rectangle on a canvas of that page, timing both until one point of the screen takes the stroke's
 * colour. The setup has an order: the product starts, the host page asks for the meeting, the
 * meeting's page gets its canvas and shares the screen, and then the earlier strokes are sent.
 * Both sides go through the same timer and differ in the script they run and the row they draw on.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { startMeetingEvent } from '#shared/channels/meetings';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { localMeetingHost } from '#shared/service-api/local-service';
import { type Figure, sideBySide } from '../figure';
import { forkProduct } from '../host/product';
import { watchPixel } from '../popup/watch-pixel';

const [screenWidth, screenHeight] = [1600, 1000];
const colour = '#1e88e5';
const strokeLength = 40;
const restMs = 100;
const application = 'preloadedApi.remote.ipcRenderer';

const sendStroke = (id: string, points: number[][]) => {
  // Points go out as shares of the screen: [800, 500] becomes [0.5, 0.5].
  const shares = points.map(([x = 0, y = 0]) => [x / screenWidth, y / screenHeight]);
  return `${application}.sendAnnotatorMapEvent('${JSON.stringify({ id, points: shares })}')`;
};

/** A wave from the top of the screen down to just above the rows in which we measure. */
const longStroke = (index: number) =>
  Array.from({ length: 30 }, (_, step) => [60 + index * 28 + 50 * Math.sin(step / 2 + index), 20 + step * 20]);

/** Both sides go from the meeting's page through the main process to a canvas, and end at the X server's screen. */
export const strokeToScreen = (earlierStrokes: number): Figure => ({
  name: `A stroke to the screen, after ${earlierStrokes} long ones`,
  against: 'in an uncut window',
  unit: 'ms',
  limit: 3,
  async measure(workbench) {
    const { page, end } = forkProduct(workbench.env, workbench.folder);
    workbench.afterwards(end);
    const host = await page('/host/');
    await host.waitForSelector('app-sign-in-screen');
    const loginUrl = `https://${localMeetingHost}/standup`;
    const record = JSON.stringify({ type: startMeetingEvent, payload: { meetingId: loginUrl, loginUrl, title: '' } });
    await host.evaluate(`preloadedApi.ipcRenderer.send('${NotificationConstants.appNotification}', ${record})`);
    const meeting = await page(loginUrl);
    await meeting.waitForSelector('#self figcaption:not(:empty)');
    // Resolves when the annotation window is reported. Its listener is set before the sharing
    // starts, so that the report can't be missed.
    await meeting.evaluate(`new Promise((created) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: innerWidth, height: innerHeight });
      canvas.style = 'position: fixed; inset: 0';
      window.uncut = document.body.appendChild(canvas).getContext('2d', { willReadFrequently: true });
      uncut.fillStyle = '${colour}';
      ${application}.onAnnotationWindowCreated(() => created());
      ${application}.sendSharedScreenId({ id: 'screen:0:0', strokeWidth: 5 });
    })`);
    await meeting.evaluate(`${application}.sendAnnotatorConnect({ id: 'measured', color: '${colour}' })`);
    for (let index = 0; index < earlierStrokes; index++) await meeting.evaluate(sendStroke('other', longStroke(index)));

    const timed = (y: number, script: (x: number) => string) => {
      // Each run moves 50 pixels to the right: the first draws from 310 to 350 and watches 330,
      // the next starts at 360. In the same place, the colour left by the run before would end the
      // wait at once.
      let x = 260;
      return async () => {
        x += strokeLength + 10;
        // Opens the screen before the clock starts, so that this doesn't count.
        const untilColour = await watchPixel(workbench, x + strokeLength / 2, y);
        await delay(restMs);
        const startedAt = performance.now();
        const [paintedAt] = await Promise.all([
          untilColour(colour).then(() => performance.now()),
          meeting.evaluate(script(x)),
        ]);
        return paintedAt - startedAt;
      };
    };
    // The fill covers the rows 738 to 742, around the watched 740. It takes off the window's place
    // on the screen, as a canvas counts from its own corner.
    return sideBySide(19, {
      ours: timed(700, (x) =>
        sendStroke('measured', [
          [x, 700],
          [x + strokeLength, 700],
        ]),
      ),
      reference: timed(
        740,
        (x) =>
          `${application}.getAppInsighsContext(() => uncut.fillRect(${x} - screenX, 738 - screenY, ${strokeLength}, 5))`,
      ),
    });
  },
});
