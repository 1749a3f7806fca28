import * as meetings from '#shared/channels/meetings';
import { bridge } from '#shell/bridge';
import { channels } from './common/channels';
import { getProcessIds } from './common/information';
import { preloadApiLogFactory } from './common/log';
import { listener, query, question } from './common/members';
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
    getOsInfo: question(SystemInfoQueries.OsInfo),
    getAllDisplays: question(SystemInfoQueries.AllDisplays),
    getCPUUsage: question(SystemInfoQueries.CpuUsage),
    getProcessMemoryInfo: question(SystemInfoQueries.ProcessMemoryInfo),
    getSystemMemoryInfo: question(SystemInfoQueries.SystemMemoryInfo),
    capturePage: query(MeetingPreloadQueries.CapturePage),
    onCurrentWindowClose: listener(meetings.MeetingWindowEvents.CloseWindow),
    getAuthToken: question(meetings.MeetingAuthQueries.GetAuthToken),
    onAuthTokenUpdated: listener(meetings.AuthEvents.AuthTokenUpdated),
    ipcRenderer: meetingChannelMembers,
  },
  systemPreferences: {
    securityPreferences: {
      openCamera: question(SecurityPreferenceCommands.OpenCamera),
      openMicrophone: question(SecurityPreferenceCommands.OpenMicrophone),
      openScreenCapture: question(SecurityPreferenceCommands.OpenScreenCapture),
    },
    getMediaAccessStatus: query(MediaAccessQueries.GetMediaAccessStatus),
    askForMediaAccess: query(MediaAccessQueries.AskForMediaAccess),
  },
  desktopCapturer: {
    isAvailable: true,
    getSources: query(meetings.DesktopCapturerQueries.GetDesktopCapturerSources),
  },
});
