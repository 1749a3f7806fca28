import { type StdioOptions, spawn } from 'node:child_process';

/** Starts Node.js with a script that outlives this process, with the same output. */
export function startCopy(args: readonly string[]): void {
  // A test that drives this process goes on with the copy, over the same channel.
  const channel = args.includes('--shell-test') ? (process.channel as { fd?: number } | undefined)?.fd : undefined;
  const stdio: StdioOptions = ['ignore', 'inherit', 'inherit', channel ?? 'ignore'];
  const env = { ...process.env, NODE_CHANNEL_FD: channel === undefined ? undefined : '3' };
  const copy = spawn(process.execPath, args, { detached: true, stdio, env }).on('error', () => {});
  if (!copy.pid) console.error(`${process.execPath} could not be started.`);
}
