/*
 * Declares the payloads of contact center notices and of the actions that open them. Calls have
 * their id checked, while chats, emails and the open actions carry a type and pass unread.
 */
import * as v from 'valibot';
import type { ContactCenterNoticePayload } from '../../notices';
import { NotificationConstants } from '../../notification-constants';
import { typed } from '../kinds';
import { name } from '../values';

/** A call must ring whatever is known of the caller, so nothing but its id is checked. */
const queueCallNotice: v.GenericSchema<ContactCenterNoticePayload> = v.object({ id: name }) as never;
/**
 * Has no check at run time, unlike `queueCallNotice`, so not even the id is certain to be there.
 */
const contactCenterNotice = typed<ContactCenterNoticePayload>();
const interaction = typed<{ id: string }>();

export const contactCenterPayloads = {
  [NotificationConstants.ccaIncomingCall]: queueCallNotice,
  [NotificationConstants.ccaIncomingCallNotificationUpdated]: queueCallNotice,
  [NotificationConstants.ccaIncomingChat]: contactCenterNotice,
  [NotificationConstants.ccaIncomingChatMessage]: contactCenterNotice,
  [NotificationConstants.ccaIncomingEmail]: contactCenterNotice,

  [NotificationConstants.openCcaCall]: interaction,
  [NotificationConstants.openCcaChat]: interaction,
  [NotificationConstants.openCcaEmail]: interaction,
};
