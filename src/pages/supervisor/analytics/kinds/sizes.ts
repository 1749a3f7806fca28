/*
 * Picks the size of a gauge or of a text from fixed tables by the measurements of its tile. Both
 * lookups take the last row that fits, so the rows must stay in order of rising breakpoint.
 */
import type { WidgetDimensions } from './live-widget';

export enum WidgetSizeClass {
  S = 's',
  M = 'm',
  L = 'l',
  XL = 'xl',
  XXL = 'xxl',
  EightKXL = '8k-xl',
  EightKXXL = '8k-xxl',
}

// A class holds from a tile's height of `breakpoint` on.

const GAUGE_SIZES = [
  { name: WidgetSizeClass.M, width: 180, height: 96, fontSize: 17, breakpoint: 0 },
  { name: WidgetSizeClass.L, width: 260, height: 140, fontSize: 22, breakpoint: 300 },
  { name: WidgetSizeClass.XL, width: 380, height: 206, fontSize: 36, breakpoint: 600 },
  { name: WidgetSizeClass.XXL, width: 500, height: 268, fontSize: 72, breakpoint: 1100 },
  { name: WidgetSizeClass.EightKXL, width: 760, height: 410, fontSize: 72, breakpoint: 1200 },
  { name: WidgetSizeClass.EightKXXL, width: 1000, height: 536, fontSize: 72, breakpoint: 2200 },
] as const;

/** Of numbers and durations. */
const FONT_SIZES = [
  { name: WidgetSizeClass.S, fontSize: 40, lineHeight: 56, breakpoint: 0 },
  { name: WidgetSizeClass.M, fontSize: 48, lineHeight: 67, breakpoint: 300 },
  { name: WidgetSizeClass.L, fontSize: 60, lineHeight: 84, breakpoint: 600 },
  { name: WidgetSizeClass.XL, fontSize: 70, lineHeight: 98, breakpoint: 1100 },
  { name: WidgetSizeClass.XXL, fontSize: 120, lineHeight: 168, breakpoint: 1200 },
  { name: WidgetSizeClass.EightKXL, fontSize: 140, lineHeight: 196, breakpoint: 2200 },
] as const;

/**
 * The width must fit too: a tile 300 wide and 600 high reaches the breakpoint of XL, but 380 is
 * too wide, so it gets L. A tile narrower than 180, or not yet measured, fits no row and gets the
 * first one.
 */
export function gaugeSizeFor(tile: WidgetDimensions) {
  return GAUGE_SIZES.findLast((size) => size.breakpoint <= tile.height && size.width <= tile.width) ?? GAUGE_SIZES[0];
}

/**
 * Looks at the height alone: 650 pixels give a font of 60 with a line height of 84, however narrow
 * the tile is.
 */
export function fontSizeFor(tile: WidgetDimensions) {
  return FONT_SIZES.findLast(({ breakpoint }) => breakpoint <= tile.height) ?? FONT_SIZES[0];
}
