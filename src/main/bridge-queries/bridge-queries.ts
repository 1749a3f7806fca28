/*
 * Registers the main process's replies to questions about processes, the machine, the application
 * and its windows. Each reply is worked out when its question arrives, so this code holds no state
 * and a later question sees the windows and processes of that moment.
 */
import { hostname } from 'node:os';
import { PreloadQueries } from '#shared/channels/names';
import { app, windows } from '#shell';
import { getDeviceId } from '../device/device-id';
import { channels } from '../messaging/channels';
import { getShellAppPath } from '../paths/application-paths';

/** What the bridge scripts ask. In place before the first window, and for as long as the process lives. */
export function installBridgeQueries(): void {
  // The process of the page that asks, unlike the next answer, which is the same for every page.
  channels.answer(PreloadQueries.CurrentProcessId, ({ page }) => page.pid);
  channels.answer(PreloadQueries.MainProcessId, () => process.pid);
  channels.answer(PreloadQueries.MachineInformation, () => ({
    hostName: hostname(),
    machineId: getDeviceId().value,
    platform: app.platform,
    systemVersion: app.systemVersion,
  }));
  channels.answer(PreloadQueries.ApplicationInformation, () => ({
    appPath: getShellAppPath(),
    logPath: app.folder('logs'),
    version: app.version,
  }));

  channels.handle(PreloadQueries.AllProcessIds, async () => (await app.processes()).map(({ pid }) => pid));
  // Matches any part of a title, whatever its case: "CALL" finds "Incoming call". An empty part
  // matches every window, and no match gives an empty list.
  channels.handle(PreloadQueries.WindowIdByTitle, (_event, part) =>
    windows
      .all()
      .filter(({ title }) => title.toLowerCase().includes(part.toLowerCase()))
      .map(({ id }) => String(id)),
  );
}
