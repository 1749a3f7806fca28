import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Figure, sideBySide } from '../figure';
import { firstPaintTimer } from '../shell/first-paint';
import { fixtureFolder, startFixture } from '../shell/fixture-application';

/** The product shows the fixture's page, so the difference is what the main process and the local service cost. */
export const productStart: Figure = {
  name: "The main process's first start to the first painted page",
  against: 'for the shell alone',
  unit: 'ms',
  limit: 2,
  async measure(workbench) {
    const { untilPainted } = await firstPaintTimer(workbench);
    for (const part of ['app', 'service', 'deployments']) {
      cpSync(join(import.meta.dirname, '..', part), join(workbench.folder, part), { recursive: true });
    }
    const page = readFileSync(join(fixtureFolder, 'index.html'), 'utf8');

    // A new user each time: the local service of the turn before is still there.
    const newUser = () => ({ ...workbench.env, HOME: mkdtempSync(join(workbench.folder, 'user-')) });
    function startProduct(listener: string) {
      writeFileSync(
        join(workbench.folder, 'app/host/index.html'),
        `<script>location.hash = '${listener}'</script>${page}`,
      );
      const product = spawn(process.execPath, [join(workbench.folder, 'app/main.js')], {
        env: newUser(),
        stdio: 'ignore',
      });
      const exited = once(product, 'exit');
      return { end: async () => product.kill() && exited };
    }

    return sideBySide(9, {
      ours: () => untilPainted(startProduct),
      reference: () => untilPainted((listener) => startFixture(newUser(), listener)),
    });
  },
};
