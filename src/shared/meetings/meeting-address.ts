import { createUrlObject } from '../addresses/create-url-object';
import { normalizeUrl } from '../addresses/normalize-url';

export const languageQueryParam = 'lang';

export interface AllowedDomains {
  primaryList: readonly string[];
  additionalList: readonly string[];
}

/** A meeting's page gets the user's token, camera and screen, so it must be the meeting service's own. */
export function isMeetingServiceAddress(address: string, { primaryList, additionalList }: AllowedDomains): boolean {
  const url = createUrlObject(address);
  if (url?.protocol !== 'https:') return false;
  return [...primaryList, ...additionalList].some((domain) => domain.toLowerCase() === url.hostname);
}

/** @param link With or without "https://". Nothing comes of a text that is no address. */
export function meetingOfLink(link: string, language: string): { meetingId: string; loginUrl: string } | undefined {
  const address = normalizeUrl(link);
  const url = createUrlObject(address);
  if (!url) return undefined;
  const meetingId = url.origin + url.pathname;
  if (url.searchParams.has(languageQueryParam)) return { meetingId, loginUrl: address };
  url.searchParams.append(languageQueryParam, language);
  return { meetingId, loginUrl: url.href };
}
