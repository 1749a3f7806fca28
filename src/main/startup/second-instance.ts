import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { app, unansweredCode } from '#shell';

/** Ends a second instance, whose command line the shell has handed to the first. */
export async function endIfSecondInstance({ multipleInstance }: ApplicationStartupOptions): Promise<void> {
  const lock = multipleInstance || (await app.lock());
  if (lock === undefined) {
    console.error(`${app.name} is already running, but doesn't answer. If no window comes, end it and start again.`);
    app.exit(unansweredCode);
  }
  if (!lock) {
    console.log(`${app.name} is already running and has taken over. Start with -m for a further instance.`);
    app.exit(0);
  }
}
