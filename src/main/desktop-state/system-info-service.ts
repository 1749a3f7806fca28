import { arch, cpus, release, totalmem } from 'node:os';
import { app } from '#shell';

const loadSampleMs = 1000;

export interface SystemInfo {
  /** The operating system's release. */
  os: string;
  cpuModel: string;
  /** Whole percent. */
  cpuUsage: number;
  /** Bytes. */
  totalMemory: number;
}

function getCPUInfo(): { idle: number; total: number } {
  const sums = { idle: 0, total: 0 };
  for (const { times } of cpus()) {
    sums.idle += times.idle;
    sums.total += times.user + times.nice + times.sys + times.irq + times.idle;
  }
  return sums;
}

function getCpuModelIfNotDetected(): string {
  return app.platform === 'darwin' && arch() === 'arm64' ? 'Apple Silicon' : 'Unavailable';
}

export class SystemInfoService {
  private cpuModel?: string;

  /** Takes as long as the load sample. */
  async getInfo(): Promise<SystemInfo> {
    const [os, cpuModel, cpuUsage, totalMemory] = await Promise.all([
      this.getOs(),
      this.getCpuModel(),
      this.getCpuUsage(),
      this.getTotalMemory(),
    ]);
    return { os, cpuModel, cpuUsage, totalMemory };
  }

  async getOs(): Promise<string> {
    return release();
  }

  async getCpuModel(): Promise<string> {
    this.cpuModel ??= cpus()[0]?.model ?? getCpuModelIfNotDetected();
    return this.cpuModel;
  }

  async getCpuUsage(): Promise<number> {
    const before = getCPUInfo();
    await new Promise((resolve) => setTimeout(resolve, loadSampleMs));
    const after = getCPUInfo();
    const total = after.total - before.total;
    const busy = total - (after.idle - before.idle);
    return total === 0 ? 0 : Math.trunc((100 * busy) / total);
  }

  async getTotalMemory(): Promise<number> {
    return totalmem();
  }
}

export const systemInfoService = new SystemInfoService();
