/** `npm run bench [part of a name]` */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { TestDesktop } from '../test/support/desktop';
import { changedQueue } from './contact-center/changed-queue';
import { dashboardDrag } from './contact-center/dashboard-drag';
import { destinationScrolling, destinationSearch } from './contact-center/destinations';
import { keyAboveQuote, newsletterPaint } from './contact-center/email';
import { idleAgentProcessorTime } from './contact-center/idle-agent';
import { chatKeyToPaint, chatNewLine } from './contact-center/long-chats';
import { offerToCard } from './contact-center/offer';
import { queueUpdateRows, queueUpdateTime } from './contact-center/queue-updates';
import { shiftFigures } from './contact-center/shift/figures';
import type { Figure } from './figure';
import { agentMemory, signedInMemory } from './host/memory';
import { signInScreen, signInScreenWithTelemetry } from './host/sign-in-screen';
import { logBurst } from './logging/burst';
import { productStart } from './main-process/start';
import { strokeToScreen } from './meetings/stroke';
import { popupPaint } from './popup/popup';
import { idle } from './shell/idle';
import { messageToMain } from './shell/message-to-main';
import { messageToPage } from './shell/message-to-page';
import { requestWithReply } from './shell/request-with-reply';
import { shellStart } from './shell/start';

/**
 * Run in this order. Names are matched by substring, so one argument can choose several figures.
 */
const figures: Figure[] = [
  // The desktop shell
  shellStart,
  messageToMain,
  messageToPage,
  requestWithReply,
  idle,
  // The main window
  signInScreen,
  signInScreenWithTelemetry,
  signedInMemory,
  agentMemory,
  // The main process
  logBurst,
  productStart,
  // Notifications
  popupPaint,
  // Meetings
  strokeToScreen(0),
  strokeToScreen(50),
  // The contact center
  idleAgentProcessorTime,
  offerToCard,
  queueUpdateTime,
  queueUpdateRows,
  chatKeyToPaint,
  chatNewLine,
  newsletterPaint,
  keyAboveQuote,
  destinationScrolling,
  destinationSearch,
  ...shiftFigures,
  // A supervisor's screens
  changedQueue,
  dashboardDrag,
];

/**
 * Gives a figure a fresh folder and environment, prints its verdict and cleans up, whether or not
 * measuring succeeded.
 */
async function passes({ name, against, unit, limit, measure }: Figure, display: string): Promise<boolean> {
  const folder = mkdtempSync(join(tmpdir(), 'kessa-bench-'));
  // Built from scratch instead of extending the caller's environment, so that a developer's own
  // settings do not reach the measured programs.
  const env = { PATH: process.env.PATH, CHROMIUM_PATH: process.env.CHROMIUM_PATH, HOME: folder, DISPLAY: display };
  // The folder's removal is first in the list, and later clean-ups are put in front of it. It
  // therefore runs last, after the programs that use the folder have ended.
  const cleanUps: (() => unknown)[] = [() => rmSync(folder, { recursive: true, force: true, maxRetries: 10 })];
  process.stdout.write(`${name}: `);
  try {
    const { ours, reference } = await measure({ folder, env, afterwards: (cleanUp) => cleanUps.unshift(cleanUp) });
    const ratio = ours / reference;
    const round = (value: number) => Number(value.toPrecision(3));
    // Judges the exact ratio, not the printed one: with a limit of 1.5, a ratio of 1.504 prints as
    // 1.5 and still fails. `NaN` fails too, as no comparison with it is true.
    const verdict = `ratio ${round(ratio)}, at most ${limit}: ${ratio <= limit ? 'ok' : 'FAILED'}`;
    console.log(`${round(ours)} ${unit} against ${round(reference)} ${unit} ${against}; ${verdict}`);
    return ratio <= limit;
  } finally {
    // One after the other, since a later step may rely on an earlier one having finished.
    for (const cleanUp of cleanUps) await cleanUp();
  }
}

/**
 * Without an argument this is the empty string, which is contained in every name, so all figures
 * run.
 */
const filter = process.argv[2]?.toLowerCase() ?? '';
const chosen = figures.filter(({ name }) => name.toLowerCase().includes(filter));
if (chosen.length === 0) {
  console.error(`No figure is named "${filter}". There are: ${figures.map(({ name }) => name).join('; ')}.`);
  // Leaves before the desktop is started, so there is nothing to stop.
  process.exit(1);
}

const desktop = new TestDesktop();
try {
  await desktop.start();
  // Sets the exit code instead of exiting, so that the remaining figures still run and the desktop
  // is stopped. A figure that throws, however, ends the run.
  for (const figure of chosen) if (!(await passes(figure, desktop.display))) process.exitCode = 1;
} finally {
  desktop.stop();
}
