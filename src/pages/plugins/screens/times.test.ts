/*
 * Follows one formatted time through midnight, two changes of time zone and a new year, with a
 * fake clock that begins a minute before midnight in Amsterdam.
 */
import { createEnvironmentInjector, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { PluginStage } from '../testing/plugin-stage';
import { injectTimeFormat } from './times';

test('a time is written as the day, the clock and the time zone of the moment ask', () => {
  vi.stubEnv('TZ', 'Europe/Amsterdam');
  vi.useFakeTimers({ now: new Date('2026-12-30T23:59:00+01:00') });
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });
  Object.assign(new PluginStage().coreApi, { languageService: { language$: of('en-US') } });
  // `injectTimeFormat` calls `inject` and `toSignal`, which need an injection context.
  const injector = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const time = runInInjectionContext(injector, injectTimeFormat);
  // `Intl` may put a narrow no-break space before "AM"; the replacement makes it a plain one.
  const written = (moment: string) => time(moment, true).replace(/\s/g, ' ');
  const missedCall = () => written('2026-12-30T08:40:00+01:00');
  expect(missedCall()).toBe('8:40 AM');

  vi.advanceTimersByTime(60_000);
  expect(missedCall()).toBe('Dec 30, 8:40 AM');
  // In winter the day begins there at the same moment.
  const inSummer = '2026-07-01T08:40:00+02:00';
  // The offset is that of the date itself: two hours in July, although the clock stands in
  // December.
  expect(written(inSummer)).toBe('Jul 1, 8:40 AM');
  vi.stubEnv('TZ', 'Africa/Lagos');
  expect(written(inSummer)).toBe('Jul 1, 7:40 AM');
  vi.stubEnv('TZ', 'America/New_York');
  vi.advanceTimersByTime(1000);
  // In New York it is still December 30, shortly after 18:00, so the call is today's again and
  // loses its date.
  expect(missedCall()).toBe('2:40 AM');
  // Asleep over the turn of the year.
  vi.setSystemTime(new Date('2027-01-02T08:00:00-05:00'));
  vi.advanceTimersByTime(1000);
  expect(missedCall()).toBe('Dec 30, 2026, 2:40 AM');
});
