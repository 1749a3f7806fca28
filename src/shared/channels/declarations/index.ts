import { applicationChannels } from './application';
import { busChannels } from './bus/index';
import { desktopChannels } from './desktop';
import { linkChannels } from './links';
import { loggingChannels } from './logging';
import { popupChannels } from './popup';
import { settingsChannels } from './settings';
import { webViewChannels } from './web-view';
import { windowChannels } from './window';

/**
 * Every channel with its direction, arguments and reply. Only the main process loads this, for its checks; pages
 * and bridge scripts see it through `../types`.
 */
export const channelDeclarations = {
  ...applicationChannels,
  ...busChannels,
  ...desktopChannels,
  ...linkChannels,
  ...loggingChannels,
  ...popupChannels,
  ...settingsChannels,
  ...webViewChannels,
  ...windowChannels,
};
