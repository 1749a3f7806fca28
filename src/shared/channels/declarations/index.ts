import { annotationChannels } from './annotations';
import { applicationChannels } from './application';
import { busChannels } from './bus/index';
import { desktopChannels } from './desktop';
import { linkChannels } from './links';
import { loggingChannels } from './logging';
import { meetingChannels } from './meetings';
import { popupChannels } from './popup';
import { settingsChannels } from './settings';
import { transcriptChannels } from './transcripts';
import { webViewChannels } from './web-view';
import { windowChannels } from './window';

/**
 * Every channel with its direction, arguments and reply. Only the main process loads this, for its checks; pages
 * and bridge scripts see it through `../types`.
 */
export const channelDeclarations = {
  ...annotationChannels,
  ...applicationChannels,
  ...busChannels,
  ...desktopChannels,
  ...linkChannels,
  ...loggingChannels,
  ...meetingChannels,
  ...popupChannels,
  ...settingsChannels,
  ...transcriptChannels,
  ...webViewChannels,
  ...windowChannels,
};
