import { expect, test } from 'vitest';
import { usePageStage } from './page-stage';

const start = usePageStage();

test("a transparent window's shape follows what its page paints, also while it is hidden", async () => {
  const { application, inPage } = await start({ window: { transparent: true, show: false } });
  const shape = async () => (await application.get<{ shape: unknown }>('window.1')).shape;

  await inPage(() => {
    document.body.innerHTML = `
      <div style="position: absolute; inset: 20px auto auto 10px; width: 300px; height: 50px; overflow: hidden">
        <p style="margin: 0; width: 100px; height: 80px; background: red; transition: width 0.2s">Covered <b>text</b></p>
      </div>
      <div style="opacity: 0">Faded</div>`;
  });
  await expect.poll(shape).toEqual([{ x: 10, y: 20, width: 100, height: 50 }]);

  await inPage(() => document.querySelector('p')?.style.setProperty('width', '200px'));
  await expect.poll(shape).toEqual([{ x: 10, y: 20, width: 200, height: 50 }]);

  await inPage(() => document.querySelector('p')?.remove());
  await expect.poll(shape).toEqual([]);
});
