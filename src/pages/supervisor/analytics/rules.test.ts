/*
 * Pins down the rules by which the dashboard shows its values: colours, sizes, rounding,
 * durations, metric names and time zones. Most tests are tables whose rows hold the input first
 * and the expected result last, with rows chosen at the edges where a result changes.
 */
import { expect, it, vi } from 'vitest';
import type { MetricFilter } from '#shared/contact-center/dashboard';
import { entityText } from './frame/entity-text';
import { gridSettingsFor } from './grid/grid-settings';
import { formatDurationText, roundToHundredths } from './kinds/formats';
import { fontSizeFor, gaugeSizeFor } from './kinds/sizes';
import { getBannerThresholdColor, getChartThresholdColor, thresholdsOf } from './kinds/thresholds';
import { generateMetricKey } from './metrics/metric-data';
import { LocalizeTimezonePipe } from './screen/localize-timezone';

const metric = (filters: MetricFilter[], type = 'agents') => ({
  dataSource: { type, version: 1 },
  filters,
  period: { period: 'Live' },
});
/**
 * Without arguments this is a filter that names the entity but no values.
 */
const queues = (...value: string[]) => ({ type: 'IN', entityName: 'Queue', value });
const team = { type: 'EQ', entityName: 'Team', value: 't7' };

const [red, amber, white, green] = ['#FF6362', '#FFB54F', '#FFFFFF', '#83C708'];

// The upper bounds belong to their band: 50 is still red and 75 still amber. For `abandonRate` the
// order turns round, as high values are the bad ones. Past the bands the banner is white but the
// chart green, and a missing value counts as such.
it.each([
  ['gauge', 0, red, red],
  ['gauge', 50, red, red],
  ['gauge', 50.001, amber, amber],
  ['gauge', 75, amber, amber],
  ['gauge', 75.01, white, green],
  ['gauge', null, white, green],
  ['gauge', 4.7, white, green, 'abandonRate'],
  ['gauge', 25, amber, amber, 'abandonRate'],
  ['gauge', 50, red, red, 'abandonRate'],
  ['numeric', 1, white, white],
])('colours a %s at %s', (type, value, banner, chart, dataSource?: string) => {
  const widget = { title: '', version: 1, type, metric: metric([], dataSource) };
  const live = { ...widget, value, thresholds: thresholdsOf(widget) };
  expect([getBannerThresholdColor(live), getChartThresholdColor(live)]).toEqual([banner, chart]);
});

// A height of 299 keeps the small sizes although the width is already 300.
it.each([
  [0, 0, 'm', 40],
  [300, 299, 'm', 40],
  [300, 300, 'l', 48],
  [400, 1100, 'xl', 70],
])('sizes a tile of %i by %i', (width, height, gauge, font) => {
  expect([gaugeSizeFor({ width, height }).name, fontSizeFor({ width, height }).fontSize]).toEqual([gauge, font]);
});

// The height doesn't simply grow with the window: it rises at 1024 and falls back at 1280.
it('makes a cell as high as the width of the window asks', () => {
  const heights = [699, 1023, 1024, 1279, 1280, 7680].map((width) => gridSettingsFor(width).cellHeight);
  expect(heights).toEqual([240, 240, 264, 264, 240, 1300]);
});

it('rounds the exact value, and halves away from zero', () => {
  // The number written 1.005 is stored slightly below that, so it rounds to 1. In contrast, -0.125
  // is stored exactly and is a true half.
  expect([1.005, 2.5, 1234.567, -0.125].map(roundToHundredths)).toEqual([1, 2.5, 1234.57, -0.13]);
});

// Fractions of a second are cut off, not rounded, and a text without three parts stays as it is.
it.each([
  ['00:05:07.900', '05:07'],
  ['1:02:03', '01:02:03'],
  ['24:00:00', '1d 00:00:00'],
  ['12:34', '12:34'],
])('shows the duration %s as %s where the platform has no format for it', (text, shown) => {
  expect(formatDurationText(text, 'no such language')).toBe(shown);
});

it.each([
  [metric([]), 'agents--Live', 'ALL teams'],
  [metric([], 'unknown'), 'unknown--Live', 'ALL'],
  [metric([queues()]), 'agents-IN-Queue--Live', 'QUEUE'],
  [metric([queues('a', 'b', 'c'), team]), 'agents-IN-Queue-a_b_c,EQ-Team-t7-Live', 'QUEUE a, b AND c; TEAM t7'],
])('names the metric %j', (described, key, text) => {
  // Source `unknown` isn't in this list, hence the bare `ALL` in its row.
  const sources = [{ type: 'agents', name: '', version: 1, periods: [], filters: [{ entityName: 'Team' }] }];
  expect(generateMetricKey(described)).toBe(key);
  // Stands in for the translation and keeps what follows the last dot of a key.
  expect(entityText(described, sources, (name) => name.replace(/.*\./, ''))).toBe(text);
});

// These zones have no daylight saving time, so the expected offsets hold all year.
it.each([
  ['Asia/Kolkata', 'offsetOnly', 'en-US', 'UTC+05:30'],
  ['UTC', 'offsetOnly', '', 'UTC+00:00'],
  ['America/Bogota', 'longGeneric', 'es-ES', '(UTC-05:00) Hora estándar de Colombia'],
  ['Mars/Olympus', 'longGeneric', 'en-US', 'Mars/Olympus'],
] as const)('names the zone %s', (zone, style, locale, shown) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(new LocalizeTimezonePipe().transform(zone, style, locale)).toBe(shown);
});
