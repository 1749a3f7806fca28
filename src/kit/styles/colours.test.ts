/// <reference types="vite/client" />
import { describe, expect, it } from 'vitest';

/**
 * The raw text of the style sheets, joined, so that a variable may be defined in one sheet and
 * used in another.
 */
const sheets = Object.values(
  import.meta.glob<string>('./*.css', { query: '?raw', import: 'default', eager: true }),
).join('');
/**
 * Where a name is defined more than once, the last value found wins.
 */
const variables = new Map([...sheets.matchAll(/--([\w-]+):\s*([^;]+);/g)].map(([, name, value]) => [name, value]));

/**
 * Relative luminance as WCAG uses it, from 0 for black to 1 for white. A value that is just
 * another variable is followed to its colour. An unknown name ends up as an empty value and
 * throws, so a misspelt pair cannot pass unnoticed.
 */
function luminance(name: string): number {
  const value = variables.get(name) ?? '';
  const reference = value.match(/^var\(--(.+)\)$/)?.[1];
  if (reference) return luminance(reference);
  if (!/^#[\da-f]{6}$/.test(value)) throw new Error(`--${name} is no opaque colour`);
  return [0.2126, 0.7152, 0.0722].reduce((sum, weight, index) => {
    // Takes two hex digits for each channel: positions 1 to 3 for red, 3 to 5 for green, 5 to 7
    // for blue.
    const channel = Number.parseInt(value.slice(1 + 2 * index, 3 + 2 * index), 16) / 255;
    return sum + weight * (channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4);
  }, 0);
}

/**
 * The order of the two doesn't matter. White and black give 1.05 / 0.05 = 21, and the other way
 * round 1 / 21, which is turned over to 21.
 */
function contrast(first: string, second: string): number {
  const ratio = (luminance(first) + 0.05) / (luminance(second) + 0.05);
  return Math.max(ratio, 1 / ratio);
}

const surfaces = ['bg-default-page', 'bg-default-component', 'bg-chrome', 'bg-hovered', 'bg-selected'];
const banners = ['hint', 'neutral', 'warning', 'failure', 'success'].map((kind) => `inline-notifications-bg-${kind}`);
/**
 * For `neutral`: `btn-bg-neutral`, `btn-bg-hovered-neutral` and `btn-bg-pressed-neutral`.
 */
const fills = (tone: string) => ['', 'hovered-', 'pressed-'].map((state) => `btn-bg-${state}${tone}`);
/**
 * For `transparent`: `btn-bg-hovered-transparent` and `btn-bg-pressed-transparent`, with no name
 * for the state at rest.
 */
const tints = (tone: string) => ['hovered', 'pressed'].map((state) => `btn-bg-${state}-${tone}`);

/**
 * Each foreground is checked against every background in its list, so a new surface or banner
 * reaches all the pairs that spread those lists.
 */
type Pairs = [foreground: string, backgrounds: string[]][];

const texts: Pairs = [
  ['text-default', surfaces],
  ['text-muted', [...surfaces, ...banners]],
  ['text-link', [...surfaces, ...banners]],
  ['text-error', surfaces],
  [
    'text-inverted',
    ['bg-inverted', 'blue-5', 'blue-6', 'red-6', ...['default', 'dangerous', 'success'].flatMap(fills)],
  ],
  ['btn-text-default', [...surfaces, ...tints('transparent'), ...fills('inverted')]],
  ['btn-text-dangerous', [...surfaces, ...tints('dangerous-transparent')]],
  ['btn-text-neutral', [...fills('neutral'), ...tints('neutral-transparent')]],
  ['inline-notifications-text-default', banners],
  ['toast-text-default', ['toast-bg-default', 'toast-bg-accented', 'toast-bg-dangerous']],
  ['toast-text-intense', ['toast-bg-warning']],
  ['segmented-control-text-selected', ['segmented-control-bg-selected', 'segmented-control-bg-selected-hovered']],
  ['message-text-muted', ['message-bg-sent', 'message-bg-received', 'message-bg-mention']],
  ...['gray', 'blue', 'green', 'orange', 'red', 'violet'].map((hue): Pairs[number] => [`${hue}-8`, [`${hue}-2`]]),
];

const shapes: Pairs = [
  ['focus-indicator-primary-default', [...surfaces, ...banners, 'primary-navigation-bg-selected']],
  ['input-border-default', surfaces],
  ['toggle-bg-default', [...surfaces, 'toggle-bg-knob-default']],
  ['toggle-bg-selected', [...surfaces, 'toggle-bg-knob-default']],
  ['icon-default', surfaces],
  ['primary-navigation-icon-primary-nav-default', ['primary-navigation-bg-default', 'primary-navigation-bg-hovered']],
  ['primary-navigation-icon-primary-nav-selected', ['primary-navigation-bg-selected']],
  ['bg-default-component', ['presence-online', 'presence-away', 'presence-busy', 'presence-offline']],
];

describe.each([
  { what: 'text', least: 4.5, pairs: texts },
  { what: 'a shape', least: 3, pairs: shapes },
])('$what has a contrast of $least', ({ least, pairs }) => {
  it.each(pairs)('%s', (foreground, backgrounds) => {
    // Comparing the failing names with an empty list makes the report show all of them at once,
    // not just the first.
    expect(backgrounds.filter((background) => contrast(foreground, background) < least)).toEqual([]);
  });
});

it('defines every variable that it uses', () => {
  const used = [...sheets.matchAll(/var\(--([\w-]+)/g)].map(([, name]) => name);
  // Guards the next check, which would also pass if no sheet had been loaded or the pattern
  // matched nothing.
  expect(used).toContain('text-default');
  expect(used.filter((name) => !variables.has(name))).toEqual([]);
});
