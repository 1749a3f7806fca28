/*
 * Picks out the samples of the meeting's windows and the GPU process, and pushes them to the
 * meeting window's page. Without an open meeting window they go nowhere.
 */
import { meetingClientProcessMetrics } from '#shared/channels/meetings';
import { windows } from '#shell';
import type { SystemInfo } from '../../desktop-state/system-info-service';
import { channels } from '../../messaging/channels';
import { WindowLabels } from '../../plugins/meetings/constants';
import { gpuProcessName, type Sample } from './sampled-processes';

const meetingWindow = WindowLabels.Meeting;
const meetingBucketProcesses = new Set<string>([...Object.values(WindowLabels), gpuProcessName]);

/** The figures of these processes go to the meeting, and never to Application Insights. */
export function isMeetingBucketProcess({ info }: Sample): boolean {
  return meetingBucketProcesses.has(info.processName);
}

export function sendToMeetingClient(samples: Sample[], { cpuUsage, totalMemory, cpuModel }: SystemInfo): void {
  // The meeting window's own sample tells which page receives the figures, so the caller must
  // leave it among the samples.
  const pageId = samples.findLast(({ info }) => info.processName === meetingWindow)?.info.webContentsId;
  const page = pageId === undefined ? undefined : windows.pageById(pageId);
  if (!page) return;

  const system = { cpuLoadTotal: cpuUsage, memoryTotal: totalMemory, cpuModel };
  // The figures of the whole machine travel only in the meeting window's entry. Entries are keyed
  // by process name, so of two with the same name the later one wins.
  const entries = samples.map(({ info: { processName }, metrics }) => [
    processName,
    processName === meetingWindow ? { ...metrics, ...system } : metrics,
  ]);
  channels.push(page, meetingClientProcessMetrics, Object.fromEntries(entries));
}
