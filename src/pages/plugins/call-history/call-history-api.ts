/*
 * Works out which missed calls the user hasn't seen yet and feeds their number to the
 * application's badge and to the tab of the call history. The calls come from VoicePluginApi, the
 * seen ids from a setting that start() reads anew after each sign-in. Both meet in unseenCalls$,
 * from which the count is derived. While the seen ids are absent the list is empty, so nothing is
 * counted before they have been read.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, combineLatest, map, of, switchMap } from 'rxjs';
import { missedCalls } from '#shared/channels/missed-events';
import type { Call } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { publishCount } from '../bus/publish-count';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { SettingsPluginApi } from '../settings/settings-plugin-api';
import { VoicePluginApi } from '../voice/voice-plugin-api';

const seenKey = 'seenMissedCalls';

const missedIds = (calls: Call[]) => calls.filter(({ state }) => state === 'missed').map(({ callID }) => callID);

@Injectable({ providedIn: 'root' })
export class CallHistoryApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly settings = inject(SettingsPluginApi);
  private readonly voice = inject(VoicePluginApi);
  /** Absent while nobody is signed in. */
  private readonly seen = new BehaviorSubject<string[] | undefined>(undefined);

  /** The ids of the missed calls that the user has not marked as seen. */
  readonly unseenCalls$ = combineLatest([this.voice.calls.value$, this.seen]).pipe(
    map(([calls, seen]) => (seen ? missedIds(calls).filter((id) => !seen.includes(id)) : [])),
  );
  readonly missedCount$ = this.unseenCalls$.pipe(map((ids) => ids.length));

  /**
   * switchMap drops a read of the setting that is still running at logout, so ids that arrive late
   * can't replace the undefined that stands for nobody.
   */
  start(): void {
    this.authentication.loggedIn$
      .pipe(
        switchMap((loggedIn) =>
          loggedIn ? this.settings.getSettingsItemOrDefaultWhenReady<string[]>(seenKey, []) : of(undefined),
        ),
      )
      .subscribe((ids) => this.seen.next(ids));
    publishCount(this.bus, missedCalls, this.missedCount$);
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'phone',
        tooltipTextLocalizationKey: 'PLUGINS.CALLS.TITLE',
        navigationRoute: pluginPaths.callHistory,
        badge$: this.missedCount$.pipe(map((value) => ({ value, type: 'red' }))),
      },
      20,
    );
  }

  /**
   * The stored list is replaced, not extended, so ids of calls that have left the history don't
   * pile up. With [m0, m1] stored and m1 and m2 missed now, [m1, m2] is stored and nothing is left
   * unseen.
   */
  markMissedCallsSeen(): void {
    const ids = missedIds(this.voice.calls.value);
    this.settings.setSettingsItem(seenKey, ids);
    this.seen.next(ids);
  }
}
