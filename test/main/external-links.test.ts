/*
 * Asks a fixture program's page to open several settings: addresses through its preloaded shell
 * API, and compares what was opened with the one address that may be.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { launch } from '../support/application';
import { useFixture } from '../support/fixture';

const program = useFixture(join(import.meta.dirname, 'fixtures/external-links'));

test('a registered address opens whatever its scheme, and no other of that scheme does', async () => {
  const application = launch({ program });
  const page = await application.page('index.html');
  await page.waitForLoadState();
  const open = (address: string) => page.evaluate(`preloadedApi.shell.openExternal(${JSON.stringify(address)})`);

  await open('Settings:privacy?Camera');
  // These differ from the opened address only in what follows the scheme's colon or in letter
  // case. The second one even begins with the whole of it, so comparing beginnings would not be
  // enough.
  for (const address of ['settings:privacy?Microphone', 'settings:privacy?Camera&more', 'SETTINGS:privacy?Screen']) {
    await expect(open(address)).rejects.toThrow("External 'settings:' protocol is forbidden");
  }
  await expect.poll(() => application.home.opened().toSorted()).toEqual(['/downloads', 'settings:privacy?Camera']);
});
