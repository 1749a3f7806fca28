/*
 * Compares the starts of the shell's fixture and of a bare browser with one timer. The fixture
 * gets the address for its report as an argument, the browser in the page's URL.
 */
import { type Figure, sideBySide } from '../figure';
import { firstPaintTimer } from './first-paint';
import { startFixture } from './fixture-application';

export const shellStart: Figure = {
  name: "The shell's start to the first painted page",
  against: 'for the bare browser',
  unit: 'ms',
  limit: 1.5,
  async measure(workbench) {
    const { untilPainted, bareBrowser } = await firstPaintTimer(workbench);
    return sideBySide(9, {
      ours: () => untilPainted((listener) => startFixture(workbench.env, listener)),
      reference: bareBrowser,
    });
  },
};
