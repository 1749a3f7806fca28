/*
 * Checks which key presses and main process events reach a listener for CommandOrControl+F. setUp
 * signs in with a chosen core branch of the feature tree and collects the signals, and press
 * imitates the keyboard on the document.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { describe, expect, it } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { HostShortcutsService } from './host-shortcuts-service';
import { HotkeysService } from './hotkeys-service';

/**
 * The default turns the feature on; tests pass another core to turn it off.
 */
function setUp(core: unknown = { hotkeys: true }) {
  const stage = new HostStage({ provide: FeatureFlagsService, useValue: { getFeatures: () => of({ core }) } });
  const hotkeys = TestBed.inject(HotkeysService);
  TestBed.inject(HostShortcutsService).initialize();
  hotkeys.initialize();
  // Signing in comes after both initialize calls, so that HostShortcutsService is already
  // subscribed.
  stage.signIn();
  return { stage, signals: collect(hotkeys.listenHotkeys('CommandOrControl+F')) };
}

/** Whether the key kept its default action. */
const press = (keys: KeyboardEventInit, type = 'keydown') =>
  document.dispatchEvent(new KeyboardEvent(type, { code: 'KeyF', cancelable: true, ...keys }));

describe('hotkeys', () => {
  it.each([
    [{ ctrlKey: true }, 1],
    [{ metaKey: true }, 1],
    [{}, 0],
    [{ ctrlKey: true, shiftKey: true }, 0],
    [{ ctrlKey: true, code: 'KeyC' }, 0],
  ])('take %j for CommandOrControl+F %i times', (keys, count) => {
    const { signals } = setUp();
    // dispatchEvent returns false once a listener has prevented the default, so a key that is
    // taken gives false and an ignored one true.
    expect(press(keys)).toBe(count === 0);
    expect(signals).toHaveLength(count);
  });

  it('signal a held key once, and no key after sign-out', () => {
    const { stage, signals } = setUp();
    // The second keydown has no keyup before it and counts as a repetition. That leaves two
    // signals, and the press after the sign-out adds none.
    for (const type of ['keydown', 'keydown', 'keyup', 'keydown', 'keyup']) press({ ctrlKey: true }, type);
    stage.signOut();
    press({ ctrlKey: true });

    expect(signals).toHaveLength(2);
    expect(stage.bridge.sent).toEqual([['shortcuts:feature-enabled']]);
  });

  // The core branch may also be false or null instead of an object, which has to count as off.
  it.each([{ hotkeys: false }, false, null])("signal only the main process's shortcuts with core %j", (core) => {
    const { stage, signals } = setUp(core);
    press({ ctrlKey: true });
    stage.bridge.push('shortcuts:pressed', 'CommandOrControl+Shift+F');
    stage.bridge.push('shortcuts:pressed', 'CommandOrControl+F');

    // The key press gives nothing and the first pushed shortcut has an extra Shift, so the one
    // signal is the second push.
    expect(signals).toHaveLength(1);
    expect(stage.bridge.sent).toEqual([]);
  });
});
