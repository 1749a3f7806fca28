/*
 * Checks that an unchanged version after an install is reported once as a failure, and that the
 * stored version is removed in either case.
 */
import { expect, test } from 'vitest';
import { PluginStage } from '../testing/plugin-stage';
import { UpdatesApi } from './updates-api';

test.each([
  ['1.0.0', 'failed', 1],
  ['1.1.0', 'unknown', 0],
])('an install from 1.0.0 that comes back as %s leaves the step "%s"', (version, step, toasts) => {
  const stage = new PluginStage({ versionBeforeUpdate: '1.0.0' });
  Object.assign(stage.coreApi, { appInformation: { version, isNonUpdatable: async () => false } });
  const updates = stage.start(UpdatesApi);

  // The stored version is looked at only on the first sign-in.
  stage.signIn();

  expect(updates.state()).toEqual({ step });
  expect(stage.coreApi.toastNotificationService.add).toHaveBeenCalledTimes(toasts);
  expect(stage.storage.size).toBe(0);
});
