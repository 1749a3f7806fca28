import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { Home } from './home';
import { startService } from './service';

/** A user whose service runs before their application, and on over its restarts. */
export async function userWithService() {
  const home = new Home();
  const userData = join(home.config, 'Orvane Kessa');
  mkdirSync(userData);
  const service = await startService(userData);
  onTestFinished(service.stop);
  return { home, service };
}
