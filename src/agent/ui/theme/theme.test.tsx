import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { byId, renderView } from '../../testing/render-view';
import { designTokens } from './design-tokens';

function readAll(folder: string, ending: RegExp): string {
  const root = join(import.meta.dirname, folder);
  const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter((name) => ending.test(name));
  return files.map((name) => readFileSync(join(root, name), 'utf8')).join('');
}

test('every variable that the tokens and the views name is defined', () => {
  const sources = readAll('../..', /(?<!\.test)\.tsx?$/);
  const named = [...`${JSON.stringify(designTokens)}${sources}`.matchAll(/var\((--[a-z][\w-]+)\)/g)].map(
    ([, name]) => name,
  );
  const definitions = readAll('../../../kit/styles', /\.css$/) + sources;
  const unknown = named.filter((name) => !new RegExp(`${name}'?:`).test(definitions));
  expect(new Set(named).size).toBeGreaterThan(200);
  expect(unknown).toEqual([]);
});

test("the theme styles plain labels and text areas, and leaves the kit's alone", () => {
  renderView(
    <>
      <label id="plain">
        Note
        <textarea id="plain-area" />
      </label>
      <label id="kit" className="strell-choice">
        Note
        <textarea id="kit-area" className="strell-input" />
      </label>
    </>,
  );
  expect(getComputedStyle(byId('plain')).marginBottom).toBe('4px');
  expect(getComputedStyle(byId('kit')).marginBottom).not.toBe('4px');
  expect(getComputedStyle(byId('plain-area')).paddingLeft).toBe('12px');
  expect(getComputedStyle(byId('kit-area')).paddingLeft).not.toBe('12px');
});
