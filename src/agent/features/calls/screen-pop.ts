import { callLog } from './call-log';

/** Throws for anything but a web address. */
export function openWebPage(address: string): void {
  const url = new URL(address);
  if (url.protocol !== 'https:' && url.protocol !== 'http:') throw new Error('Only http and https are opened');
  window.open(url.href, '_blank', 'noopener,noreferrer');
}

export function openCrmPage(extraInfo: string): void {
  try {
    const xml = new DOMParser().parseFromString(extraInfo, 'application/xml');
    if (xml.querySelector('parsererror')) throw new Error('It is no XML');
    const address = xml.querySelector('[crmShell]')?.getAttribute('crmShell');
    if (address) openWebPage(address);
  } catch (error) {
    callLog.error(`Error opening popup given extraInfo: ${extraInfo} with error: ${error}`);
  }
}
