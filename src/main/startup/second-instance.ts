import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { app, unansweredCode } from '#shell';
import { failWith } from './exit';

/** Ends a second instance, whose command line the shell has handed to the first. */
export async function endIfSecondInstance({ multipleInstance }: ApplicationStartupOptions): Promise<void> {
  const lock = multipleInstance || (await app.lock());
  if (lock === undefined) {
    const advice = 'If no window comes, end it and start again.';
    await failWith(`${app.name} is already running, but doesn't answer. ${advice}`, unansweredCode);
  }
  if (!lock) {
    console.log(`${app.name} is already running and has taken over. Start with -m for a further instance.`);
    app.exit(0);
  }
}
