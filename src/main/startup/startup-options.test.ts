/*
 * Checks how command lines are read, and that the arguments built for a relaunch can be read
 * again. The cases go through the real parser, so they also pin down its configuration. Only the
 * shell is replaced by a fake.
 */
import { expect, test, vi } from 'vitest';
import { getRelaunchArguments } from './crash-handling';
import { argumentsOfNextRun } from './next-run';
import { getStartupOptions } from './startup-options';

vi.mock('#shell', () => import('../testing/fake-shell'));

/**
 * The program path comes first, as in a real command line.
 */
const parse = (...args: string[]) => getStartupOptions(['/usr/bin/kessa', ...args]);

test.for<[string, object]>([
  ['-m orvane://chat/1', { multipleInstance: true }],
  ['-m=0 --wait-feature-flags-event= -main', { multipleInstance: false, waitFeatureFlagsEvent: false }],
  ['--force-local-localization=false', { forceLocalLocalizationFiles: true }],
  ['--devtools', { openDevToolsFor: { main: true, embedded: false } }],
  ['--devtools meetingdashboard,Main', { openDevToolsFor: { main: false, meeting: false, meetingDashboard: true } }],
  ['--ntimeout=250ms --relaunch-stamp 0', { notificationTimeout: 250, relaunchStamp: undefined }],
  [
    '--access-code 0123 --code-verifier=1e3 --update-channel=',
    { accessCode: '0123', codeVerifier: '1e3', updateChannel: undefined },
  ],
  ['--call-mode=webRtc', { callMode: 'webRtc' }],
  ['--call-mode=webrtc', { callMode: undefined }],
  ['--languages=de-DE --languages=', { languages: [''] }],
  ['--feature-flags=%7B%22a%22:%22%2F%22%7D', { featureFlags: { a: '%2F' } }],
])('reads %s', ([commandLine, expected]) => {
  // Only the options named in a row are compared. Rows are split at spaces, so no argument can
  // contain one.
  expect(parse(...commandLine.split(' '))).toMatchObject(expected);
});

test.for(['--languages', '--user-data-path', '--ntimeout=soon', '--feature-flags=%', '--feature-flags=[1]'])(
  'refuses %s and names the switch',
  (argument) => {
    // The space after the name makes sure that the message gives the whole switch and not a longer
    // one.
    expect(() => parse(argument)).toThrow(`The switch ${argument.split('=')[0]} `);
  },
);

// The rows cover no stamp, a separate value, a repeated stamp, a path that merely contains the
// name, and the end of the switches.
test.for([
  [],
  ['--relaunch-stamp', '5'],
  ['--relaunch-stamp=5', '--relaunch-stamp=6'],
  ['--user-data-path=/data/relaunch-stamp'],
  ['--', 'orvane://chat/1'],
])('after a crash with %j, the next run reads a fresh stamp and the same options', (args) => {
  const before = Date.now();
  const relaunched = parse(...getRelaunchArguments(args));

  expect(relaunched.relaunchStamp).toBeGreaterThanOrEqual(before);
  expect(relaunched.userDataPath).toBe(parse(...args).userDataPath);
});

test('the next run gets the switches, but no link and no access code a second time', () => {
  // The code 0123 is an argument of its own and has to go together with its switch. The path
  // contains a colon, yet must not be taken for a link.
  const args = ['--access-code', '0123', '--user-data-path=/tmp/a:b', '--code-verifier=x', 'orvane://join/1', '-m'];
  expect(argumentsOfNextRun(args)).toEqual(['--user-data-path=/tmp/a:b', '-m']);
});
