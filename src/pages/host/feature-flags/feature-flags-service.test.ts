/*
 * Checks the feature flags from the service's answer to the messages for the main process, on a
 * stage that signs in, answers requests and records what is sent. `setUp` starts the override,
 * flag and cache services in turn. A test then moves through sign-in, answer, sign-out and time,
 * and compares what the collected streams have yielded.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { collect, HostStage } from '../../testing/host-stage';
import { CacheControlService } from '../cache/cache-control-service';
import { RequestCacheService } from '../cache/request-cache-service';
import { ExtensionService } from '../extensions/extension-service';
import { defaultFeatures } from './default-features';
import { DesktopFeatureFlagsService } from './desktop-feature-flags-service';
import { FeatureFlagsOverrideEventService } from './feature-flags-override-event-service';
import { FeatureFlagsService } from './feature-flags-service';

/**
 * The shape the service answers with: each flag is an object with `enabled`, whereas overrides are
 * plain booleans.
 */
const withExtensions = { features: { desktop: { kessaExtensions: { enabled: true } } } };

function setUp(startupOptions = {}) {
  // The stage comes before any `inject`, since it brings the start-up options that the override
  // service reads in `initialize`.
  const stage = new HostStage({ provide: WindowArgsService, useValue: { getStartupOptions: () => startupOptions } });
  const flags = TestBed.inject(FeatureFlagsService);
  TestBed.inject(FeatureFlagsOverrideEventService).initialize(true);
  flags.initialize();
  TestBed.inject(RequestCacheService).initialize();
  return { stage, flags, desktop: TestBed.inject(DesktopFeatureFlagsService) };
}

describe('feature flags', () => {
  it('come from one request, under the start-up overrides, until a cache is dropped', () => {
    const { stage, flags } = setUp({ featureFlags: { chat: { edit: true } } });
    stage.signIn();
    // Two readers before the answer and a third after it must share one request.
    const trees = [collect(flags.getFeatures()), collect(flags.getFeatures())];
    stage.answer({ features: { chat: { edit: { enabled: false }, copy: { enabled: false } } } });

    for (const [tree] of [...trees, collect(flags.getFeatures())]) {
      // Each value has another source: `edit` is true by the override although the service says
      // false, `copy` is false by the service, and `contextMenu`, named by neither, comes from the
      // defaults.
      expect(tree).toMatchObject({ chat: { edit: true, copy: false, contextMenu: true } });
    }
    expect(stage.requests.map(({ url }) => url)).toEqual(['https://api.example/user-profile/v1/features']);
    TestBed.inject(CacheControlService).requestCacheDrop('any');
    // Dropping the cache has to remove the stored tree as well, and the next reader then causes a
    // second request.
    expect(stage.settingsItems.has('features')).toBe(false);
    collect(flags.getFeatures());
    expect(stage.requests).toHaveLength(2);
  });

  it.each([
    [null],
    ['<html>'],
    [{ features: 'all' }],
    [{ features: { chat: null } }],
    [{ features: { chat: { edit: 'on' } } }],
  ])('are the defaults when the service answers %j and the stored tree is nonsense too', (body) => {
    const { stage, flags } = setUp();
    // Spoils the stored tree too, so that the defaults are the last source left.
    stage.settingsItems.set('features', 'nonsense');
    const trees = collect(flags.getFeatures());
    stage.answer(body);

    expect(trees).toEqual([defaultFeatures]);
  });

  it('wait for the override event when told to, and survive one without flags', () => {
    const { stage, flags } = setUp({ waitFeatureFlagsEvent: true });
    const first = collect(flags.getFeatures());
    // No request goes out before the overrides are known.
    expect(stage.requests).toEqual([]);
    window.dispatchEvent(new CustomEvent('feature-flags', { detail: { core: true } }));
    stage.answer({});
    // This event has no detail, so it overrides nothing, and `core: true` from the first event is
    // gone for the second reader.
    window.dispatchEvent(new CustomEvent('feature-flags'));
    const second = collect(flags.getFeatures());
    stage.answer({});

    expect([first, second]).toEqual([[{ ...defaultFeatures, core: true }], [defaultFeatures]]);
  });

  // In the "after" case the answer comes when the account has already signed out, and must not
  // fill the list again.
  it.each(['before', 'after'])('list nothing of an account whose tree came %s its sign-out', (when) => {
    const { stage, flags } = setUp();
    const lists = collect(flags.featuresChange$);
    stage.signIn();
    collect(flags.getFeatures());
    if (when === 'before') {
      stage.answer(withExtensions);
      expect(lists.at(-1)).toContain('desktop.kessaExtensions');
    }
    stage.signOut();
    stage.answer(withExtensions);

    expect(lists.at(-1)).toEqual([]);
  });
});

describe('desktop flags', () => {
  it('take their default after 20 s signed out, and still hear of a sign-in that was under way', () => {
    const { stage, desktop } = setUp();
    const values = collect(desktop.listenExtensionsFeature$);
    // One millisecond short of the 20 s. The sign-in at this point starts a request but doesn't
    // put off the default, which comes at 20 000.
    vi.advanceTimersByTime(19_999);
    stage.signIn();
    expect(values).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(values).toEqual([false]);
    // The default hasn't abandoned the request, so its true still follows the false.
    stage.answer(withExtensions);
    expect(values).toEqual([false, true]);
  });

  it('reach a listener that comes after the sign-in', () => {
    const { stage, desktop } = setUp();
    stage.signIn();
    const values = collect(desktop.listenPreciseNetworkStatusFeature$);
    // The answer doesn't name the flag; the true is the default of this listener.
    stage.answer({ features: { desktop: { enabled: false } } });

    expect(values).toEqual([true]);
  });

  it("switch extensions on changes only, and off when the next account's tree doesn't come", () => {
    const { stage } = setUp();
    TestBed.inject(ExtensionService).initialize();
    // Signing out sends nothing, and the true of the second round repeats the first, so both
    // rounds together give one "extensions:enabled".
    for (let times = 0; times < 2; times++) {
      stage.signIn();
      stage.answer(withExtensions);
      stage.signOut();
    }
    stage.signIn();
    // The third sign-in gets no answer. After 20 s the default, false, takes over and sends the
    // one "extensions:disabled".
    vi.advanceTimersByTime(20_000);

    expect(stage.bridge.sent).toEqual([['extensions:enabled'], ['extensions:disabled']]);
  });
});
