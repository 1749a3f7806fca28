/*
 * Settings of the grid: four columns, but three in a window of up to 1279 px and two up to 1023,
 * with a cell height that is looked up by the window's width.
 */
import type { GridStackOptions } from 'gridstack';

export const dragHandle = '.drag-drop-handle';
export const maxColumns = 4;

export const gridOptions: GridStackOptions = {
  margin: 4,
  minRow: 1,
  cellHeightUnit: 'px',
  float: true,
  handle: dragHandle,
  column: maxColumns,
  columnOpts: {
    breakpointForWindow: true,
    layout: 'none',
    columnMax: maxColumns,
    // Each holds up to its width.
    breakpoints: [
      { w: 1279, c: 3 },
      { w: 1023, c: 2 },
    ],
  },
};

/** Each holds from the window's width `w` on. */
const gridBreakpoints = [
  { w: 700, cellHeight: 232, margin: 4 },
  { w: 1024, cellHeight: 256, margin: 4 },
  { w: 1280, cellHeight: 232, margin: 4 },
  { w: 1366, cellHeight: 256, margin: 4 },
  { w: 1440, cellHeight: 322, margin: 4 },
  { w: 1920, cellHeight: 272, margin: 4 },
  { w: 2560, cellHeight: 392, margin: 4 },
  { w: 3840, cellHeight: 642, margin: 4 },
  { w: 7680, cellHeight: 1284, margin: 8 },
] as const;

/**
 * Takes the last row that fits, so the table must stay sorted by w. A width of 1100 finds the row
 * of 1024 and gives 256 + 2 * 4 = 264. Below 700 the first row serves, with 240.
 */
export function gridSettingsFor(width: number): { breakpoint: number; cellHeight: number } {
  const { w, cellHeight, margin } = gridBreakpoints.findLast((row) => row.w <= width) ?? gridBreakpoints[0];
  return { breakpoint: w, cellHeight: cellHeight + 2 * margin };
}
