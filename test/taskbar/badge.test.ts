/*
 * Checks the badge from the counts that come in to the overlay icon on the window. The host page
 * draws the badge on a canvas, so `watchDrawing` hooks into the page and notes each image with its
 * text, and `expectBadge` looks up the window's current icon among them. The hook must therefore
 * be in place before the first count is sent, and again after a reload. The last test leaves the
 * window out and examines the drawn pixels themselves.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { updateExecScript } from '../../src/main/platform/windows/badge';
import { type RunningProduct, startProduct, useEmptyHostPage } from '../support/product';
import { openTab, startSignedIn } from '../support/signed-in';

const program = useEmptyHostPage();

/** Notes which text each image of the page's canvases bears, until the page is replaced. */
async function watchDrawing(host: Page): Promise<void> {
  // A text that changes no pixel isn't noted. The image is taken right after the text is drawn, so
  // it equals the finished badge only if nothing is drawn on top later. Setting `broken` makes the
  // drawing fail on demand.
  await host.evaluate(`{
    const { fillText } = CanvasRenderingContext2D.prototype;
    window.drawn = [];
    CanvasRenderingContext2D.prototype.fillText = function (text, ...place) {
      if (window.broken) throw new Error('No canvas today');
      const blank = this.canvas.toDataURL();
      fillText.call(this, text, ...place);
      if (this.canvas.toDataURL() !== blank) drawn.push([this.canvas.toDataURL(), text]);
    };
  }`);
}

const drawn = (host: Page) => host.evaluate<[image: string, text: string][]>('drawn');

async function expectBadge(product: RunningProduct, text: string): Promise<void> {
  // An icon that the watched page hasn't drawn gives undefined, which matches no expected text, so
  // the poll goes on.
  const shown = async () => {
    const { overlayIcon } = await product.mainWindow();
    return overlayIcon ? new Map(await drawn(await product.hostPage())).get(overlayIcon.image) : 'none';
  };
  await expect.poll(shown).toBe(text);
}

test('the badge adds up the latest counts, and is drawn only when its text changes', async () => {
  const product = await startProduct({ program });
  const host = await product.hostPage();
  await watchDrawing(host);
  await expectBadge(product, 'none');

  // A count replaces the last one of its own type, and the types are added up: 3, then 1, then 1 +
  // 8 = 9, then 10, which shows as 9+, as does 42. After the reset, a payload that is no number
  // adds nothing.
  for (const [type, count, text] of [
    ['voice:missed-calls', 3, '3'],
    ['voice:missed-calls', 1, '1'],
    ['chat:unread-chats', 8, '9'],
    ['voicemail:unread-count-changed', 1, '9+'],
    ['chat:unread-company-sms', 32, '9+'],
    ['app:reset-notifications', undefined, 'none'],
    ['voice:missed-calls', 'many', 'none'],
    ['chat:unread-company-sms', 2, '2'],
    ['chat:unread-company-sms', 0, 'none'],
  ] as const) {
    await product.notify(type, count);
    await expectBadge(product, text);
  }
  // Nine steps make five drawings: going from 10 to 42 keeps the text 9+, and an empty badge needs
  // no image.
  expect((await drawn(host)).map(([, text]) => text)).toEqual(['3', '1', '9', '9+', '2']);
});

test('the last count wins over a drawing under way, a failed one and a reload', async () => {
  const product = await startProduct({ program });
  const host = await product.hostPage();
  await watchDrawing(host);

  // Both counts leave in one go, so that the 0 can arrive while the 5 is still being drawn.
  await product.inHost(({ ipcRenderer }) => {
    for (const payload of [5, 0])
      ipcRenderer.send('notifications:app-notification', { type: 'chat:unread-chats', payload });
  });
  // Waits for the drawing of the 5. Without this, 'none' would already hold before anything has
  // happened.
  await expect.poll(() => drawn(host)).toHaveLength(1);
  await expectBadge(product, 'none');

  await host.evaluate('broken = true');
  await product.notify('chat:unread-chats', 10);
  await expect.poll(() => product.log()).toContain('Failed to draw the badge');
  await host.evaluate('broken = false');
  // 10 and 11 both give 9+. The badge appears only if the failed text doesn't count as drawn
  // already.
  await product.notify('chat:unread-chats', 11);
  await expectBadge(product, '9+');

  await host.reload();
  await watchDrawing(host);
  await product.notify('chat:unread-chats', 4);
  await expectBadge(product, '4');
});

test("the account's unread items and a missed call reach the badge, and signing out clears it", async () => {
  const { product, host, service } = await startSignedIn('supervisor');
  await watchDrawing(host);
  await service.control('call');
  await service.control('end-call');
  // One unread conversation and one voicemail belong to the account from the start; the missed
  // call makes three.
  await expectBadge(product, '3');

  await openTab(host, 'settings');
  await host.getByRole('button', { name: 'Sign out' }).click();
  await expectBadge(product, 'none');
});

test('a text that is too wide stays on the disc when the style says that it must fit', async () => {
  const host = await (await startProduct({ program })).hostPage();
  // Draws the badge on 64 × 64 pixels, keeps every fourth byte, the opacity, and looks for ink
  // more than 34 pixels from the centre. Index 0, the top left corner, lies about 45 away and
  // counts; index 2016 lies half a pixel away and doesn't. The 2 pixels beyond the radius also
  // cover `at / 64`, which isn't rounded and can be almost a row too large.
  const inkBesideDisc = async (fit: boolean) =>
    host.evaluate(
      async (address) => {
        const image = Object.assign(new Image(), { src: address });
        await image.decode();
        const context = new OffscreenCanvas(64, 64).getContext('2d') as OffscreenCanvasRenderingContext2D;
        context.drawImage(image, 0, 0);
        const opacities = context.getImageData(0, 0, 64, 64).data.filter((_value, index) => index % 4 === 3);
        return opacities.some((opacity, at) => opacity > 0 && Math.hypot((at % 64) - 32, at / 64 - 32) > 34);
      },
      await host.evaluate<string>(`{${updateExecScript('888', { radius: 32, fontSize: 80, fit })}}`),
    );

  // The first result proves that the text really is too wide, without which the second would tell
  // nothing.
  expect([await inkBesideDisc(false), await inkBesideDisc(true)]).toEqual([true, false]);
});
