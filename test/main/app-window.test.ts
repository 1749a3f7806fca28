import { join } from 'node:path';
import { expect, test } from 'vitest';
import { launch } from '../support/application';
import { useFixture } from '../support/fixture';

const program = useFixture(join(import.meta.dirname, 'fixtures/app-window'));

test('a window loads once, comes into view, queues full-screen requests and ends its streams when disposed', async () => {
  const application = launch({ program });
  expect(await application.exited).toBe(0);

  expect(JSON.parse(/^Seen: (.*)/m.exec(application.output)?.[1] ?? '')).toEqual({
    scripts: ['Window', 0],
    position: [100, 100],
    fullScreen: ['entered', 'first done', 'second done', 'left', 'third done'],
    disposal: [true, 'streams ended', false, true],
  });
  expect(application.output).toContain('Loading url');
  expect(application.output).not.toContain('hush');
});
