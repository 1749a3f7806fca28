/*
 * Runs the taskbar icon service against a fake window and a real missed events service to see when
 * the badge is applied. Two missed calls cause one drawing, and the button is then taken away and
 * brought back.
 */
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { MissedEventsService } from '../../taskbar/missed-events-service';
import { recordingLogger } from '../../testing/recording-logger';
import { WindowsTaskbarIconService } from './windows-taskbar-icon-service';

test('the badge is put on a taskbar button that returns, once', async () => {
  const image = 'data:image/png;base64,AA==';
  const hasTaskbarIcon$ = new BehaviorSubject(true);
  const window = { hasTaskbarIcon$, focus$: NEVER, executeScript: async () => image, setOverlayIcon: vi.fn() };
  const mainWindowService = {
    notification$: of({ type: 'voice:missed-calls', payload: 2 }),
    ringingCalls$: NEVER,
    switchFromWindow: (switcher: (of: typeof window) => unknown) => switcher(window),
  };
  const missedEvents = new MissedEventsService(mainWindowService);
  missedEvents.initialize();
  new WindowsTaskbarIconService(missedEvents, mainWindowService as never, recordingLogger()).initialize();
  // Drawing is asynchronous, so the first overlay has to be there before the button changes.
  await vi.waitFor(() => expect(window.setOverlayIcon).toHaveBeenCalled());

  // The first true repeats the present value, false is filtered out, the next true applies the
  // image again, and the last one is a repeat.
  for (const hasButton of [true, false, true, true]) hasTaskbarIcon$.next(hasButton);
  expect(window.setOverlayIcon.mock.calls).toEqual([[image], [image]]);
});
