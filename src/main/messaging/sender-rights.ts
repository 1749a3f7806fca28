import { notificationWindowEvent } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { MessageChannel, QueryChannel, RequestChannel } from '#shared/channels/types';
import type { Page } from '#shell';

type Channels = readonly (MessageChannel | RequestChannel | QueryChannel)[];

/** What the pages of one kind of window may send. A page that was granted nothing is not heard. */
export interface SenderRights {
  channels: 'all' | Channels;
  /** Further channels, only while the page shows an address that is trusted: a remote page may go anywhere. */
  whileTrusted?: { isTrusted(url: string): boolean; channels: Channels };
  /** Of the records on the channels that carry the bus. By default none. */
  busTypes?: 'all' | readonly string[];
  /** What is sent on these is written to the log, so it is limited. By default nothing is. */
  logged?: Channels;
  /** Window commands and queries may name a window. Otherwise they mean the sender's own. */
  otherWindows?: boolean;
}

export const allRights: SenderRights = { channels: 'all', busTypes: 'all', otherWindows: true };

const busChannels: readonly string[] = [NotificationConstants.appNotification, notificationWindowEvent];
const granted = new WeakMap<object, SenderRights>();

const includes = (list: 'all' | readonly unknown[] | undefined, item: unknown) =>
  list === 'all' || list?.includes(item);

export function grantRights(page: Pick<Page, 'send'>, rights: SenderRights): void {
  granted.set(page, rights);
}

/** A message that is refused is logged, too. */
export function isLimited(page: Page, channel: string, isRefused: boolean): boolean {
  const logged = granted.get(page)?.logged;
  return !!logged && (isRefused || !!includes(logged, channel));
}

export function mayCommandOtherWindows(page: Page): boolean {
  return granted.get(page)?.otherWindows ?? false;
}

/** Says why a page may not send this, without quoting it. */
export function findRefusal(page: Page, channel: string, [record]: unknown[]): string | undefined {
  const rights = granted.get(page);
  const isOpenNow = includes(rights?.whileTrusted?.channels, channel) && rights?.whileTrusted?.isTrusted(page.url);
  if (!includes(rights?.channels, channel) && !isOpenNow) return `page ${page.id} may not use this channel`;
  if (busChannels.includes(channel) && !includes(rights?.busTypes, (record as { type?: unknown } | null)?.type)) {
    return `page ${page.id} may not send this type`;
  }
  return undefined;
}
