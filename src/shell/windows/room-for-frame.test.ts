/*
 * Checks how `leaveRoomForFrame` cuts or moves a window in one fixed work area, and when it leaves
 * it alone.
 */
import { expect, test } from 'vitest';
import { type Frame, leaveRoomForFrame } from './room-for-frame';

const frame: Frame = [1, 1, 20, 5];
type Box = [x: number, y: number, width: number, height: number];
const rectangle = ([x, y, width, height]: Box) => ({ x, y, width, height });

// The area reaches from 30 to 800 downwards. Filling it leaves 770 - 20 - 5 = 745 pixels of
// height, and a window of 600 at its foot begins at 800 - 5 - 600 = 195.
test.each<[string, Box, Box]>([
  ['fills the area is cut to it', [0, 30, 1400, 770], [1, 50, 1398, 745]],
  ['lies at its top moves down', [100, 35, 900, 600], [100, 50, 900, 600]],
  ['stands at its foot moves up', [100, 200, 900, 600], [100, 195, 900, 600]],
  ['has room around it stays', [100, 100, 900, 600], [100, 100, 900, 600]],
  ['spans two displays keeps its width', [-500, 100, 1600, 600], [-500, 100, 1600, 600]],
  ['begins above the screen comes into reach', [100, -10, 900, 600], [100, 50, 900, 600]],
])('a window that %s', (_what, bounds, expected) => {
  expect(leaveRoomForFrame(rectangle(bounds), frame, rectangle([0, 30, 1400, 770]))).toEqual(rectangle(expected));
});
