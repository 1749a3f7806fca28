import { pathToFileURL } from 'node:url';
import { withoutQuery } from '#shared/addresses/without-query';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { app, type ProcessInfo as ProcessMetrics } from '#shell';
import { getWindowInfos } from '../../logging/window-registry';

export interface ProcessInfo {
  processName: string;
  type: 'Renderer' | 'Main' | 'GPU';
  /** The GPU process is found by its type. */
  pid?: number;
  webContentsId?: number;
  properties?: { url: string };
}

export interface Sample {
  info: ProcessInfo;
  metrics: ProcessMetrics;
}

export const gpuProcessName = '[GPU Helper]';

/** The application folder can hold the user's name. */
function reportedUrl(url: string): string {
  const folder = app.folder('application');
  return withoutQuery(url).replace(folder, '').replace(pathToFileURL(folder).pathname, '');
}

export function getProcessInfos(): ProcessInfo[] {
  return [
    ...getWindowInfos().map(
      ({ pid, webContentsId, name, url }): ProcessInfo => ({
        pid,
        webContentsId,
        processName: name,
        type: 'Renderer',
        properties: { url: reportedUrl(url) },
      }),
    ),
    { pid: process.pid, processName: CoreLoggerLabels.MainProcess, type: 'Main' },
    { processName: gpuProcessName, type: 'GPU' },
  ];
}
