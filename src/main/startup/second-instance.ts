import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { app } from '#shell';

/** Ends a second instance, whose command line the shell has handed to the first. */
export async function endIfSecondInstance({ multipleInstance }: ApplicationStartupOptions): Promise<void> {
  if (!multipleInstance && !(await app.lock())) {
    console.log(`${app.name} is already running and has taken over. Start with -m for a further instance.`);
    app.exit(0);
  }
}
