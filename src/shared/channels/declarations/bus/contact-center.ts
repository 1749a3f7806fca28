import type { ContactCenterNoticePayload } from '../../notices';
import { NotificationConstants } from '../../notification-constants';
import { typed } from '../kinds';

const contactCenterNotice = typed<ContactCenterNoticePayload>();
const interaction = typed<{ id: string }>();

export const contactCenterPayloads = {
  [NotificationConstants.ccaIncomingCall]: contactCenterNotice,
  [NotificationConstants.ccaIncomingCallNotificationUpdated]: contactCenterNotice,
  [NotificationConstants.ccaIncomingChat]: contactCenterNotice,
  [NotificationConstants.ccaIncomingChatMessage]: contactCenterNotice,
  [NotificationConstants.ccaIncomingEmail]: contactCenterNotice,

  [NotificationConstants.openCcaCall]: interaction,
  [NotificationConstants.openCcaChat]: interaction,
  [NotificationConstants.openCcaEmail]: interaction,
};
