/*
 * Nobody answers the enable request here, so it runs into its limit of 30 seconds, which fake
 * timers let pass at once.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { PluginStage } from '../testing/plugin-stage';
import { OutlookApi } from './outlook-api';

test("when the server's program hangs, the switch comes back and the user is told", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const stage = new PluginStage();
  const outlook = stage.start(OutlookApi);

  const switching = outlook.switchLink(true);
  expect(outlook.wanted()).toBe(true);
  // The asynchronous form lets promises go on as well; the request sets its timer only after one
  // has settled.
  await vi.advanceTimersByTimeAsync(30_000);
  await switching;

  expect(outlook.wanted()).toBeUndefined();
  expect(stage.coreApi.toastNotificationService.add).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ type: 'red', content: 'PLUGINS.OUTLOOK.NO_ANSWER' }),
  );
});
