/*
 * Checks the sorting of addresses with one table, mostly pairs that differ in a single trait, such
 * as a host that merely contains a brand or a file ending in capitals.
 */
import { expect, test } from 'vitest';
import { destinationOf } from './address-rules';

test.each([
  ['https://meeting.vossa-staging.blue/123-456-789', 'meeting'],
  ['https://www.othermeet.com:8443/Room7', 'meeting'],
  ['https://plenova.com/abc', 'outside'],
  ['https://plenova.com/abcdefghijklmnopq', 'outside'],
  ['https://plenova.com/12345', 'outside'],
  ['https://vossa.example/123-456-789', 'outside'],
  ['https://notvossa.com/123-456-789', 'outside'],
  ['https://vossa.com.stranger.com/accountmanager/', 'outside'],
  ['https://vossa.com/AccountManager/Logout.aspx', 'logout'],
  ['https://vossa.com/AccountManager/Past.aspx?page=2', 'inside'],
  ['https://eu.cdn.example/2026/talk.mp4?key=1', 'inside'],
  ['https://eu.cdn.example/2026/talk.MP4', 'outside'],
  ['https://stranger.example/talk.mp3', 'outside'],
  ['mailto:help@vossa.com', 'outside'],
  ['no address', 'invalid'],
])('%s: %s', (address, destination) => {
  // Only these hosts make the othermeet address a meeting and the mp4 on the cdn host a recording;
  // the plenova and vossa brands are built in.
  const hosts = { furtherBrandNames: ['othermeet'], recordingHostSuffix: '.cdn.example' };
  expect(destinationOf(address, hosts)).toBe(destination);
});
