import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import local from '../../deployments/local.json';
import type { Received } from '../../service/support/inbox';
import type { LocalService } from './service';

/** All that a receiver of the local service has got. */
export async function received(service: LocalService, by: Received['receiver'] | 'all' = 'all'): Promise<Received[]> {
  const { message } = await service.control('received', { by, count: 5000, as: 'json' });
  return message.startsWith('{') ? message.split('\n').map((line) => JSON.parse(line)) : [];
}

export async function summaries(service: LocalService, by: Received['receiver']): Promise<string[]> {
  return (await received(service, by)).map(({ summary }) => summary);
}

/** Writes the local deployment with telemetry, analytics and the log upload switched off. @returns The file's path. */
export function writeSilentDeployment(folder: string): string {
  const deployment = structuredClone(local);
  const { appInsights, openTelemetry, analytics } = deployment.core;
  Reflect.deleteProperty(deployment.core, 'exportLogsRemoteUrl');
  for (const service of [appInsights, openTelemetry, analytics.heap, analytics.appcues, analytics.pendo]) {
    service.isEnabled = false;
  }
  const file = join(folder, 'silent.json');
  writeFileSync(file, JSON.stringify(deployment));
  return file;
}
