/*
 * Pins down how server answers become flags, how trees merge and which paths count as enabled.
 * Each row of the table pairs a server tree with the result over the same defaults.
 */
import { describe, expect, it } from 'vitest';
import { featureAt, listEnabledFeatures, mergeFeatureTrees, normalizeServerFeatures } from './feature-tree';

/**
 * Frozen at both levels, so a merge that wrote into its input would throw here.
 */
const defaults = Object.freeze({ chat: Object.freeze({ edit: true, copy: true }) });
const off = { enabled: false };

describe('feature trees', () => {
  it.each([
    [{ chat: { enabled: false, features: { edit: { enabled: true } } } }, { chat: false }],
    [{ chat: { enabled: true } }, { chat: true }],
    [{ chat: { enabled: true, features: { edit: off } } }, { chat: { edit: false, copy: true } }],
    [{ chat: { edit: off } }, { chat: { edit: false, copy: true } }],
    [{ chat: { enabled: true, note: 'x' } }, defaults],
    [{ chat: true, files: {}, voice: 3, guides: '' }, defaults],
    [undefined, defaults],
    [{ desktop: { networkListener: { enabled: true } } }, { ...defaults, desktop: { networkListener: true } }],
  ])("normalize the service's %j", (server, expected) => {
    expect(normalizeServerFeatures(server, defaults)).toEqual(expected);
  });

  it('let a later tree win at every leaf', () => {
    expect(mergeFeatureTrees(defaults, { chat: { edit: false }, core: true }, { core: { hotkeys: true } })).toEqual({
      chat: { edit: false, copy: true },
      core: { hotkeys: true },
    });
    expect(mergeFeatureTrees(defaults, { chat: true })).toEqual({ chat: true });
  });

  it('take "__proto__" for a name like any other', () => {
    // `JSON.parse` creates an own property of this name, where an object literal would set the
    // prototype.
    const hostile = JSON.parse('{"__proto__": {"hotkeys": {"enabled": true}}}');
    const tree = mergeFeatureTrees({}, normalizeServerFeatures(hostile, {}));

    // Neither the smuggled flag nor an inherited member such as `constructor` may be found,
    // because `featureAt` looks at own properties only.
    expect([tree.hotkeys, featureAt(tree, 'constructor')]).toEqual([undefined, undefined]);
  });

  it('list every group and the flags that are on', () => {
    const tree = { core: { logging: { x: true }, hotkeys: false }, archiving: { enabled: false }, chat: true };
    // `archiving` is listed because it is a group, although its one flag is off; `core.hotkeys` is
    // a flag that is off and drops out.
    expect(listEnabledFeatures(tree)).toEqual(['core', 'core.logging', 'core.logging.x', 'archiving', 'chat']);
  });
});
