/*
 * Runs scripts of the fixture's folder as child processes and gives them tasks by message. A
 * script's first message only tells that it is ready; after that each task is answered by the next
 * message. Answers don't name their task, so tasks must be given one after another.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import type { Task } from './fixture/main';

/** Beside the bundled benchmarks. */
export const fixtureFolder = join(import.meta.dirname, 'fixture');

export function startFixture(env: NodeJS.ProcessEnv, ...args: string[]) {
  return startProgram<Task>('main.js', env, ...args);
}

/** Starts a main script of the fixture's folder, which answers each task with a number. */
export async function startProgram<Name extends string>(script: string, env: NodeJS.ProcessEnv, ...args: string[]) {
  const child = fork(join(fixtureFolder, script), args, { env });
  const exited = once(child, 'exit');
  async function answer(): Promise<number> {
    // An exit yields an empty list and thus the error below, instead of a wait without end.
    const [value] = await Promise.race([once(child, 'message'), exited.then(() => [])]);
    if (value === undefined) throw new Error('The application ended before it answered.');
    return value;
  }

  await answer();
  return {
    perform(task: Name): Promise<number> {
      child.send(task);
      return answer();
    },
    end(): Promise<unknown> {
      child.kill();
      return exited;
    },
  };
}
