/*
 * Sorts an address by host first and path second. On a meeting host the path decides between
 * meeting, logout and account page; whatever matches none of them can still be a recording, and
 * the rest is outside.
 */
import { createUrlObject } from '#shared/addresses/create-url-object';

export interface HistoryHosts {
  furtherBrandNames: readonly string[];
  /**
   * Without it no address counts as a recording.
   */
  recordingHostSuffix?: string;
}

export type Destination = 'invalid' | 'meeting' | 'logout' | 'inside' | 'outside';

const meetingAccessCodeRegex = /^\/\d{3}-\d{3}-\d{3}$/;
/**
 * The lookahead demands a letter: Room7 passes, 12345 doesn't.
 */
const meetingShortcutRegex = /^\/(?=\d*[a-z])[a-z\d]{4,16}$/i;
const pathMeetingDashboard = '/accountmanager/';
const pathLogout = '/accountmanager/logout.aspx';
const downloadRecordingRegex = /\w\.mp[34]$/;

function isMeetingHost(hostname: string, { furtherBrandNames }: HistoryHosts): boolean {
  // Strips a known prefix and suffix, so meeting.vossa-staging.blue gives vossa. The rest must
  // equal a brand: notvossa.com gives notvossa and fails.
  const brand = /^(?:meeting\.|www\.)?(.+?)(?:-qa|-local|-staging)?\.(?:com|blue)$/.exec(hostname)?.[1];
  return brand !== undefined && ['plenova', 'vossa', ...furtherBrandNames].includes(brand);
}

/** What an address is, to which the history's page wants to go. */
export function destinationOf(address: string, hosts: HistoryHosts): Destination {
  const url = createUrlObject(address);
  if (!url) return 'invalid';
  const { hostname, pathname } = url;
  if (isMeetingHost(hostname, hosts)) {
    if (meetingAccessCodeRegex.test(pathname) || meetingShortcutRegex.test(pathname)) return 'meeting';
    // Stands before the prefix test, which the logout path would pass too.
    if (pathname.toLowerCase() === pathLogout) return 'logout';
    if (pathname.toLowerCase().startsWith(pathMeetingDashboard)) return 'inside';
  }
  const isRecordingHost = hosts.recordingHostSuffix !== undefined && hostname.endsWith(hosts.recordingHostSuffix);
  return isRecordingHost && downloadRecordingRegex.test(pathname) ? 'inside' : 'outside';
}
