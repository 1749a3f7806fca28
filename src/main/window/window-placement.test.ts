/*
 * Checks how default sizes and stored window bounds are fitted to the displays at hand, with plain
 * rectangles in place of real screens. Each case builds a display service from work areas, calls
 * the placement function and compares the bounds that come back.
 */
import { expect, test, vi } from 'vitest';
import type { AppWindowState } from '#shared/channels/types';
import type { Display, Rectangle } from '#shell';
import { DisplayService } from '../display/display-service';
import { getInitialWindowParameters } from './window-placement';

vi.mock('#shell', () => import('../testing/fake-shell'));

type Box = [x: number, y: number, width: number, height: number];
const rectangle = ([x, y, width, height]: Box): Rectangle => ({ x, y, width, height });

/** Only the first display is ever the best match. */
function displayServiceOf(workAreas: Box[]): DisplayService {
  const displays = workAreas.map((area) => ({ workArea: rectangle(area) }) as Display);
  const first = () => displays[0];
  // Only the display lookups are replaced; the test of whether a window is visible on a display
  // stays the class's own.
  return Object.assign(new DisplayService(), {
    getDisplays: () => displays,
    getPrimaryDisplay: first,
    getWindowDisplay: first,
  });
}

const options = { width: 1400, height: 800, minWidth: 700, minHeight: 720 };
const laptop: Box = [0, 30, 1366, 690];
const monitor: Box = [0, 0, 1920, 1040];

test('on a small screen, size and minimum size give way', () => {
  expect(getInitialWindowParameters(displayServiceOf([laptop]), options)).toEqual({
    width: 1366,
    height: 690,
    minWidth: 700,
    minHeight: 690,
  });
});

// The last row traced: 2000 is off the laptop, so the window starts from the fallback (100, 100).
// Its height is cut from 1000 to 690; x may be at most 0 + 1366 - 1300 = 66, and y at most 30 +
// 690 - 690 = 30.
test.for<[string, Box[], stored: Box, expected: Box]>([
  ['overlaps the work area by one pixel stays', [monitor], [1919, 0, 900, 750], [1919, 0, 900, 750]],
  ['only touches the work area comes into view', [monitor], [1920, 0, 900, 750], [100, 100, 900, 750]],
  ['spans two displays stays', [monitor, [1920, 0, 1920, 1040]], [50, 50, 3000, 900], [50, 50, 3000, 900]],
  ['would have its title bar under a panel moves below it', [laptop], [50, 0, 900, 600], [50, 30, 900, 600]],
  ['stood on a larger display that is gone fits the small one', [laptop], [2000, 200, 1300, 1000], [66, 30, 1300, 690]],
])('a window that %s', ([, workAreas, [x, y, width, height], expected]) => {
  const state = { position: [x, y], size: [width, height] } as AppWindowState;
  // `toMatchObject` leaves the minimum sizes out of the comparison.
  expect(getInitialWindowParameters(displayServiceOf(workAreas), options, state)).toMatchObject(rectangle(expected));
});
