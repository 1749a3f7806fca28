/*
 * Picks the page to go to after leaving, from cookies the session has set, and goes there, or
 * closes the window when there is no usable address.
 */
import { sessionCookieNames as cookies, getCookie, isWebAddress } from '../model';

function returnAddress(): string | undefined {
  const returnUrl = getCookie(cookies.returnUrl);
  if (!returnUrl) return undefined;
  const [podId, sid, soapUrl] = [cookies.podId, cookies.sid, cookies.soapUrl].map(getCookie);
  // The pod comes first: podId 7 and sid s give ?podId=7&sid=s, and the soap address is then
  // ignored.
  if (podId) return `${returnUrl}?podId=${podId}${sid ? `&sid=${sid}` : ''}`;
  return soapUrl ? `${returnUrl}?soap=${soapUrl}&signalr=${getCookie(cookies.signalRUrl) ?? ''}` : returnUrl;
}

/** Where the page goes when the agent has left. */
export function leaveAddress(): string | undefined {
  const address = getCookie(cookies.loggedOutUrl) || returnAddress();
  return isWebAddress(address) ? address : undefined;
}

export function redirectAfterLeave(): void {
  const address = leaveAddress();
  if (address) {
    location.replace(address);
    return;
  }
  // A browser may refuse to close a window; a blank page is then left.
  open('about:blank', '_self');
  close();
}
