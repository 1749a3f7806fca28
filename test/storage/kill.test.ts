/*
 * Kills a writing process at successive moments and checks the settings file after each kill. The
 * runs share one Home and one list of reported keys, so every run also checks what the earlier
 * ones stored.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync, watch } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { useFixture } from '../support/fixture';
import { Home } from '../support/home';

const program = useFixture(join(import.meta.dirname, 'writer-fixture'));

test('a process killed while it writes settings leaves a whole file with every earlier setting', async () => {
  const home = new Home();
  const written: string[] = [];

  // Each run is killed at a later one of the changes that a write makes in the folder.
  for (let changesToSee = 1; changesToSee <= 5; changesToSee++) {
    const writer = spawn(process.execPath, [program], { env: home.env, stdio: ['ignore', 'pipe', 'inherit'] });
    writer.stdout.setEncoding('utf8').on('data', (keys: string) => written.push(...keys.trim().split('\n')));
    // Watching begins after the first reported key, so the changes counted are those of a writer
    // at work.
    await once(writer.stdout, 'data');
    let seen = 0;
    const watcher = watch(home.path, () => ++seen === changesToSee && writer.kill('SIGKILL'));
    // Unlike exit, close comes after the output has ended, so no reported key is missed.
    await once(writer, 'close');
    watcher.close();

    // A file cut off in the middle would already fail to parse here.
    const stored = new Map<string, string>(JSON.parse(readFileSync(join(home.path, 'storage'), 'utf8')));
    expect(written.filter((key) => stored.get(key) !== 'kept')).toEqual([]);
  }
});
