import * as meetings from '#shared/channels/meetings';
import { bridge } from '#shell/bridge';
import { channels } from './common/channels';
import { getProcessIds } from './common/information';
import { preloadApiLogFactory } from './common/log';
import { listener, query } from './common/members';
import { shell } from './common/shell';
import { getWindowIdsByTitle, windowManagement } from './common/window-management';
import { meetingChannelMembers } from './meeting/channel-members';
import { forwardErrors } from './meeting/forward-errors';
import { acceptCaptureSources } from './meeting/screen-capture';

const { MediaAccessQueries, MeetingPreloadQueries, SecurityPreferenceCommands, SystemInfoQueries } = meetings;

async function getWindowHandle(): Promise<string> {
  const bytes = await channels.invoke(MeetingPreloadQueries.CurrentWindowHandle);
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

forwardErrors();
acceptCaptureSources();

bridge.publish('preloadedApi', {
  windowManagement,
  shell,
  getWindowIdsByTitle,
  log: preloadApiLogFactory('[MeetingWindow]'),
  get processIds() {
    return getProcessIds();
  },
  processId: getProcessIds().current,
  // Meeting pages that were written for earlier versions look under this name.
  remote: {
    getWindowHandle,
    getOsInfo: query(SystemInfoQueries.OsInfo),
    getAllDisplays: query(SystemInfoQueries.AllDisplays),
    getCPUUsage: query(SystemInfoQueries.CpuUsage),
    getProcessMemoryInfo: query(SystemInfoQueries.ProcessMemoryInfo),
    getSystemMemoryInfo: query(SystemInfoQueries.SystemMemoryInfo),
    capturePage: query(MeetingPreloadQueries.CapturePage),
    onCurrentWindowClose: listener(meetings.MeetingWindowEvents.CloseWindow),
    getAuthToken: query(meetings.MeetingAuthQueries.GetAuthToken),
    onAuthTokenUpdated: listener(meetings.AuthEvents.AuthTokenUpdated),
    ipcRenderer: meetingChannelMembers,
  },
  systemPreferences: {
    securityPreferences: {
      openCamera: query(SecurityPreferenceCommands.OpenCamera),
      openMicrophone: query(SecurityPreferenceCommands.OpenMicrophone),
      openScreenCapture: query(SecurityPreferenceCommands.OpenScreenCapture),
    },
    getMediaAccessStatus: query(MediaAccessQueries.GetMediaAccessStatus),
    askForMediaAccess: query(MediaAccessQueries.AskForMediaAccess),
  },
  desktopCapturer: {
    isAvailable: true,
    getSources: query(meetings.DesktopCapturerQueries.GetDesktopCapturerSources),
  },
});
