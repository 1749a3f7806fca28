import { ShellCommands } from '#shared/channels/names';
import { type Desktop, desktop, type Page } from '#shell';
import { channels } from '../messaging/channels';

const allowedSchemes = new Set(['http:', 'https:', 'mailto:']);
const registeredAddresses = new Set<string>();

/** The one way in which an address leaves the application. Rejects for all but web, mail and registered addresses. */
export async function openExternal(address: string, options?: Parameters<Desktop['openExternal']>[1]): Promise<void> {
  const { protocol, href } = new URL(address);
  if (!allowedSchemes.has(protocol) && !registeredAddresses.has(href)) {
    throw new Error(`External '${protocol}' protocol is forbidden`);
  }
  await desktop.openExternal(href, options);
}

/** Lets exactly these addresses out, whatever their scheme. They must be written as `URL` serialises them. */
export function registerAllowedUrls(addresses: readonly string[]): void {
  for (const address of addresses) registeredAddresses.add(address);
}

/** For a page's request that starts another program. */
export function requireUserAction(page: Page): void {
  if (!page.takeUserAction()) throw new Error("An address is opened only on a user's action");
}

export function showItemInFolder(path: string): void {
  desktop.showInFolder(path);
}

export function installExternalLinkOpener(): void {
  channels.handle(ShellCommands.OpenExternal, ({ page }, address, options) => {
    requireUserAction(page);
    return openExternal(address, options);
  });
}
