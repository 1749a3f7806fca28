/*
 * Opens the page whose address an offer carries in the crmShell attribute of its XML.
 */
import { openWebPage } from '../../host';
import { callLog } from './call-log';

export function openCrmPage(extraInfo: string): void {
  try {
    const xml = new DOMParser().parseFromString(extraInfo, 'application/xml');
    // The parser doesn't throw on malformed XML but returns a document with a parsererror element.
    if (xml.querySelector('parsererror')) throw new Error('It is no XML');
    const address = xml.querySelector('[crmShell]')?.getAttribute('crmShell');
    if (address) openWebPage(address);
  } catch (error) {
    callLog.error(`Error opening popup given extraInfo: ${extraInfo} with error: ${error}`);
  }
}
