import { expect } from 'vitest';
import type { AgentLocation } from '#shared/contact-center/locator';
import type { CenterReport } from '../../service/contact-center/controls';
import { locatorPath } from '../../service/contact-center/locator';
import { signIn } from '../service/client';
import { type LocalService, startService } from './service';

/** What the service's contact center holds. */
export async function centerOf(service: LocalService): Promise<CenterReport> {
  return JSON.parse((await service.control('center')).message);
}

/** Until then the center can ask the agent for nothing and offer nothing, though the screen is there. */
export async function agentIsConnected(service: LocalService): Promise<void> {
  await expect.poll(() => centerOf(service)).toMatchObject({ sessions: [{ isRegistered: true }] });
}

/**
 * The local service and all that an agent needs to sign in, without a browser. Start it once a file:
 * the control `reset` makes the center anew, and the token outlives that.
 */
export async function startContactCenter(login: 'agent' | 'supervisor' = 'agent') {
  const service = await startService();
  const accessToken = await signIn(service, login);
  const located = await fetch(service.nodeOrigin + locatorPath, {
    headers: { Authorization: `Bearer ${accessToken}` },
  });
  const location: AgentLocation = await located.json();
  return { service, accessToken, location, center: () => centerOf(service) };
}
