/*
 * Lists this process and the browser's processes with their CPU share and resident memory. CPU
 * shares are differences between two calls, so the meter keeps the totals of the last call.
 */
import type { ProcessInfo } from '../api/application';
import type { Target } from '../browser/connection';
import { readIfThere } from './folders';

export class ProcessMeter {
  private previous = { uptime: 0, cpuTimes: new Map<number, number>() };

  async measure(browser: Target | undefined): Promise<ProcessInfo[]> {
    const others = (await browser?.send('SystemInfo.getProcessInfo'))?.processInfo ?? [];
    const { user, system } = process.cpuUsage();
    const all = [{ id: process.pid, type: 'main', cpuTime: (user + system) / 1e6 }, ...others];

    const { uptime, cpuTimes } = this.previous;
    this.previous = { uptime: process.uptime(), cpuTimes: new Map(all.map(({ id, cpuTime }) => [id, cpuTime])) };
    // A process that went from 2.0 to 2.5 CPU seconds within 5 seconds gives 10 percent. Unknown
    // ids count from 0, and the first call averages over this process's whole uptime.
    return all.map(({ id, type, cpuTime }) => ({
      pid: id,
      type,
      cpuPercent: (100 * (cpuTime - (cpuTimes.get(id) ?? 0))) / (this.previous.uptime - uptime),
      workingSetKb: Number(/VmRSS:\s*(\d+)/.exec(readIfThere(`/proc/${id}/status`) ?? '')?.[1] ?? 0),
    }));
  }
}
