/*
 * Tests that start-up pages are visited by their order and that a page which is not wanted or
 * cannot be opened does not stop the run.
 */
import { provideLocationMocks } from '@angular/common/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { NEVER, of, Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { LocationService } from './location-service';
import { StartupNavigationService } from './startup-navigation-service';

describe('start-up pages', () => {
  it('are passed in their order; unwanted, refused and broken ones are skipped', async () => {
    // "missing" gets no route, so navigating there rejects, while the guard of "refused" makes its
    // navigation resolve to false.
    const routes = ['tour', 'mode', 'unwanted', 'refused'].map((path) => ({
      path,
      children: [],
      canActivate: [() => path !== 'refused'],
    }));
    const { bridge } = new HostStage(provideRouter(routes), provideLocationMocks());
    const router = TestBed.inject(Router);
    TestBed.inject(LocationService).initialize(router);
    const startup = TestBed.inject(StartupNavigationService);
    // One subject serves both pages, since only the page being visited listens to it.
    const finished = new Subject<void>();
    for (const [order, url] of [
      [10, 'mode'],
      [2, 'tour'],
      [3, 'unwanted'],
      [4, 'refused'],
      [5, 'missing'],
    ] as const) {
      // NEVER for the pages to be skipped: if the run waited at one of them, it would hang and the
      // test would fail.
      const interactionCompleted$ = url === 'tour' || url === 'mode' ? finished : NEVER;
      startup.registerStartupNavigationPage({
        order,
        url,
        shouldNavigate$: of(url !== 'unwanted'),
        interactionCompleted$,
      });
    }
    const completions = collect(startup.navigateAndWaitForCompletion());

    for (const url of ['/tour', '/mode']) {
      // Between "tour" and "mode" the three skipped pages are passed within this time.
      await vi.advanceTimersByTimeAsync(10);
      expect([router.url, completions]).toEqual([url, []]);
      finished.next();
    }
    expect(completions).toHaveLength(1);
    // Only the rejected navigation is logged; the unwanted and the refused page are skipped
    // silently.
    expect(bridge.logger.error.mock.calls).toEqual([[expect.any(String), expect.objectContaining({ url: 'missing' })]]);
  });
});
