import { controlPagePath, reachWithoutProxy } from '#shared/service-api/local-service';
import type { Outcome } from './controls';

/** Uses a control of the service on a port. Fails with the service's own words when it refuses. */
export async function sendControl(port: number, name: string, values: object): Promise<Outcome> {
  reachWithoutProxy(process.env);
  const response = await fetch(`http://127.0.0.1:${port}${controlPagePath}/${name}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(values),
  });
  const outcome = (await response.json()) as Outcome;
  if (!response.ok) throw new Error(outcome.message);
  return outcome;
}
