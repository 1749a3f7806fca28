/*
 * Pins the placement down with worked positions: a 100 by 20 box beside a 40 by 40 anchor in a 400
 * by 300 view, with a gap of 6 and a margin of 4.
 */
import { expect, it } from 'vitest';
import { placeBeside } from './place-beside';

it.each([
  ['centres on the wanted side', 'right', { x: 100, y: 100 }, { x: 146, y: 110 }],
  ['goes below at the top edge', 'top', { x: 100, y: 0 }, { x: 70, y: 46 }],
  ['goes left at the right edge', 'right', { x: 360, y: 100 }, { x: 254, y: 110 }],
  ['slides along its side into the view', 'bottom', { x: 360, y: 100 }, { x: 296, y: 146 }],
] as const)('%s', (_, side, corner, expected) => {
  const anchor = { ...corner, width: 40, height: 40 };
  expect(placeBeside(anchor, { width: 100, height: 20 }, side, { width: 400, height: 300 })).toEqual(expected);
});
