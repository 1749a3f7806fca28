/*
 * Checks resolveDisplay against a table of display layouts and shared sources, including malformed
 * and missing ids. Only the id of the result is compared, and undefined stands for no display.
 */
import { expect, test } from 'vitest';
import { displayAt } from '../../testing/fake-windows';
import { resolveDisplay } from './resolve-display';

// Displays are given by their left edges, and have the ids 11, 12 and 13.
test.each([
  [[0, 1920], { id: 'screen:0:0' }, '11'],
  [[0, 1920], { id: 'screen:1:0' }, '12'],
  [[0, 1920], { id: 'screen:7:0' }, '12'],
  [[0, 1920], { id: 'screen:2:0' }, undefined],
  [[0], { id: 'screen:1:0' }, undefined],
  [[0], { id: 'screen:7:0' }, undefined],
  [[1920, 0, -1920], { id: 'screen:2:0' }, '12'],
  [[1920, 0, -1920], { id: 'screen:0:0' }, '11'],
  [[1920, 0, -1920], { id: 'screen:5:0' }, '13'],
  [[0, 1920, 3840], { id: 'screen:2:0' }, '13'],
  [[0, 1920, 3840], { id: 'screen:1:0' }, '12'],
  [[0, 1920], { id: 'screen:12' }, '12'],
  [[0, 1920], { id: 'screen:99' }, undefined],
  [[0, 1920], { id: 'window:3:0' }, '11'],
  [[0, 1920], { id: 'window:3:0', displayId: 12 }, '12'],
  [[0], { id: 'screen:0:0:0' }, undefined],
  [[0], { id: 11 }, undefined],
  [[0], {}, undefined],
])('with displays at %j, %j is %s', (edges, shared, id) => {
  // Ids follow the position in the list, not on the desk: in [1920, 0, -1920] the display at 0 is
  // 12, which is the one expected for screen index 2.
  const displays = edges.map((x, index) => displayAt(String(11 + index), x));
  expect(resolveDisplay(displays, shared, () => {})?.id).toBe(id);
});
