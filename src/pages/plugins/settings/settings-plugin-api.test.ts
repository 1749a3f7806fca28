/*
 * Tests what the settings keep in storage, for whom, and when they count as ready. The stage takes
 * the initial storage and lets a test sign users in and out; `collect` gathers what a stream
 * emits, from its current value on. Several tests let one user follow another, since what belongs
 * to the first must not reach the second.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { collect, PluginStage } from '../testing/plugin-stage';
import { defaultApplicationSettings } from './application-settings';
import { SettingsPluginApi } from './settings-plugin-api';

test('takes of the stored application settings only what has the right form', () => {
  // Two members have the wrong form and fall back to the defaults. `runOnStartup` has the right
  // one, but is ignored because the system's own answer replaces it.
  const applicationSettings = { runInBackground: true, enableChatSounds: 'no', voicemails: null, runOnStartup: true };
  const settings = new PluginStage({ applicationSettings }).start(SettingsPluginApi);
  expect(collect(settings.applicationSettings$)).toEqual([{ ...defaultApplicationSettings, runInBackground: true }]);
});

test.each([
  ['robin', 'kept', true],
  ['sam', 'fallback', false],
])('after robin quit without signing out, %s gets the item %s', (user, item, hasTour) => {
  // What is left behind when the application quits while robin is signed in.
  const stage = new PluginStage({ userSettings: { owner: 'robin', items: { key: 'kept' } }, tour: true });
  const settings = stage.start(SettingsPluginApi);
  settings.addAutoClearedSettingsKey('tour');
  const values = collect(settings.getSettingsItemOrDefaultWhenReady('key', 'fallback'));
  // Before a sign-in it isn't known whose items these are, so not even the fallback is given.
  expect(values).toEqual([]);

  stage.signIn(user);
  expect(values).toEqual([item]);
  expect(stage.storage.has('tour')).toBe(hasTour);
});

test('a sign-out leaves only the application settings, also when an item comes late', () => {
  const stage = new PluginStage({ tour: true });
  const settings = stage.start(SettingsPluginApi);
  settings.addAutoClearedSettingsKey('tour');
  stage.signIn();
  settings.changeApplicationSettings({ runInBackground: true });
  settings.setSettingsItem('early', 1);
  stage.signOut();
  settings.setSettingsItem('late', 2);
  // In the order of writing: the sign-in stores the notices, and the change after it the
  // application settings. The late item has no user and is dropped.
  expect([...stage.storage.keys()]).toEqual(['noticeSettings', 'applicationSettings']);
});

test('each user has notices of their own; the first keeps those that were stored for all', () => {
  // Notices in the application settings and no record by user: the state in which the first user
  // to sign in takes them over.
  const stage = new PluginStage({ applicationSettings: { showCallNotifications: false, runInBackground: true } });
  const settings = stage.start(SettingsPluginApi);
  const current = () => collect(settings.applicationSettings$)[0];
  const notices = { showCallNotifications: false, enableChatSounds: true, runInBackground: true };
  stage.signIn('robin');
  expect(current()).toMatchObject(notices);
  stage.signOut();

  stage.signIn('sam');
  // Once somebody has a record, a user without one gets the default notices. `runInBackground`
  // belongs to the installation and stays.
  expect(current()).toEqual({ ...defaultApplicationSettings, runInBackground: true });
  settings.changeApplicationSettings({ enableChatSounds: false, runInBackground: false });
  stage.signOut();

  stage.signIn('robin');
  // Robin's notices are back, while sam's change to the installation holds for robin too.
  expect(current()).toMatchObject({ ...notices, runInBackground: false });
  // The notices are filed under a fingerprint, and the items, which name their owner, went at
  // sign-out.
  expect(JSON.stringify([...stage.storage])).not.toContain('sam');
});

test('is ready once for each sign-in, after its other listeners', async () => {
  const stage = new PluginStage();
  const signals = collect(stage.start(SettingsPluginApi).settingsReady$);
  stage.signIn();
  // The signal is put off until the current code has run, so that the other listeners come first.
  expect(signals).toHaveLength(0);
  await vi.waitFor(() => expect(signals).toHaveLength(1));
  // Out and in again without a pause: the sign-out gives no signal, the new sign-in one.
  stage.signOut();
  stage.signIn('sam');
  await vi.waitFor(() => expect(signals).toHaveLength(2));
});

test('is idle only while every registered stream is', () => {
  const settings = new PluginStage().start(SettingsPluginApi);
  const idle = collect(settings.pluginsIdle$);
  const [first, second] = [new BehaviorSubject(false), new BehaviorSubject(false)];
  settings.registerPluginIdle(first);
  settings.registerPluginIdle(second);
  first.next(true);
  // Still the single value from the start: one busy stream is enough, and repeats are left out.
  expect(idle).toEqual([false]);
  second.next(true);
  first.next(false);
  expect(idle).toEqual([false, true, false]);
});
