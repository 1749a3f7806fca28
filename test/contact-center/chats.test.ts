/*
 * Takes an agent through two chats in the desktop product. The first is worked mostly with keys: a
 * draft is begun, messages pour in around it, a colleague is added, and the chat is classified and
 * closed. The second is entered from its notification and ended by closing the window. The service
 * plays the customers, and its record shows what really reached it. The draft and the scroll
 * position are carried through several steps, so their order matters.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '../support/accessibility';
import { agentIsConnected, centerOf } from '../support/contact-center';
import { useDesktop } from '../support/desktop';
import { openTab, startSignedIn } from '../support/signed-in';

const desktop = useDesktop();

/**
 * Presses the key until the element has the focus, for at most 40 stops, so an element that cannot
 * be reached fails the test instead of looping. The selector is given as the message, to tell
 * which one it was. Pass `Shift+Tab` to walk backwards.
 */
async function tabTo(host: Page, selector: string, key = 'Tab'): Promise<void> {
  await host.waitForSelector(selector);
  for (let stop = 0; stop < 40 && (await host.locator(`${selector}:focus`).count()) === 0; stop++)
    await host.keyboard.press(key);
  expect(await host.locator(`${selector}:focus`).count(), selector).toBe(1);
}

test('a chat is read, answered, shared and closed by keyboard alone, and the window’s X asks before it ends the next one', async () => {
  const { product, service, host } = await startSignedIn('agent', { desktop });
  const { keyboard } = host;
  const chats = async () => (await centerOf(service)).chats;
  const conversation = host.locator('#chat-conversation');
  // A rest below 2 pixels counts as the end, since `scrollTop` may be a fraction: with a height of
  // 1000, 600 in view and a top of 399, 1 is left. A list that has not scrolled is never at its
  // end.
  const scrolled = () =>
    conversation.evaluate(({ scrollTop: top, scrollHeight, clientHeight }) => ({
      top,
      isAtEnd: top > 0 && scrollHeight - clientHeight - top < 2,
    }));
  async function customerSays(text: string, count = 1) {
    await service.control('customer-says', { text, count });
    await conversation.getByText(count > 1 ? `${text} ${count}` : text, { exact: true }).waitFor();
  }

  await host.setViewportSize({ width: 1400, height: 800 });
  await openTab(host, 'contact-center');
  await agentIsConnected(service);
  await service.control('agent-status', { status: 'Available' });
  await service.control('queue-chat', { screenPop: 'https://crm.example/maya' });
  await expect.poll(() => product.home.opened()).toEqual(['https://crm.example/maya']);

  await tabTo(host, '#agent-input');
  // Half a sentence, left in the field while messages arrive and areas change. It is finished as
  // "Good day" further down.
  await keyboard.type('Good');
  // A word of 10,000 letters without a break must wrap; the width check below fails if it pushes
  // the conversation wider.
  await customerSays('W'.repeat(10_000));
  await customerSays('שלום, \u202eיש לי שאלה');
  await customerSays('Line', 30);
  await expect.poll(scrolled).toMatchObject({ isAtEnd: true });
  expect(await conversation.evaluate(({ scrollWidth, offsetWidth }: HTMLElement) => scrollWidth <= offsetWidth)).toBe(
    true,
  );

  // One stop back from the input is the conversation itself, where the arrow keys scroll.
  await keyboard.press('Shift+Tab');
  for (let line = 0; line < 20; line++) await keyboard.press('ArrowUp');
  const reading = await scrolled();
  expect(reading.isAtEnd).toBe(false);
  await customerSays('More', 5);
  // Someone reading further up must not be moved by new messages, nor by a visit to another area.
  expect(await scrolled()).toEqual(reading);
  await openTab(host, 'contacts');
  await conversation.waitFor({ state: 'hidden' });
  await openTab(host, 'contact-center');
  await expect.poll(scrolled).toEqual(reading);

  await host.waitForSelector('#agent-input:focus');
  await host.click('#pre-defined-messages-button');
  // Picks a ready-made message and undoes it, which must leave the typed "Good" as it was.
  for (const key of ['ArrowDown', 'Enter', 'Control+z']) await keyboard.press(key);
  await keyboard.type(' day');
  await keyboard.press('Enter');
  await expect.poll(scrolled).toMatchObject({ isAtEnd: true });
  await expect.poll(async () => (await chats())[0]?.fromAgent.map(({ content }) => content)).toContain('Good day');

  await tabTo(host, '#contact-details-add-agent');
  await keyboard.press('Enter');
  await keyboard.type('mei');
  await host.waitForSelector('[id="add-agent-button-Mei Nakamura"]');
  expect(await accessibilityFaults(host)).toEqual([]);
  await keyboard.press('ArrowDown');
  await keyboard.press('Enter');
  await conversation.getByText('You added Mei Nakamura to the chat').waitFor();
  expect(await accessibilityFaults(host)).toEqual([]);

  await tabTo(host, '[data-qa="close-chat-button"]', 'Shift+Tab');
  await keyboard.press('Enter');
  // The first press on close leads to the classification instead of ending the chat; the second,
  // after the notes, ends it.
  await host.waitForSelector('#classification-tab:focus');
  await tabTo(host, '#interaction-notes-input');
  await keyboard.type('Explained');
  await tabTo(host, '[data-qa="close-chat-button"]');
  await keyboard.press('Enter');
  await expect.poll(chats).toMatchObject([{ state: 'ended', colleagues: ['Mei Nakamura'] }]);
  expect((await centerOf(service)).classifications).toMatchObject([{ disposition: { notes: 'Explained' } }]);

  await openTab(host, 'contacts');
  await service.control('queue-chat', { customer: 'Zoë' });
  const popup = await product.page('/notifications/');
  await popup.getByText('Zoë').click();
  await host.waitForSelector('#agent-input:focus');
  // Looking at the other tab and coming back must put the keyboard in the input again.
  await host.click('#classification-tab');
  await host.click('#content-tab');
  await host.waitForSelector('#agent-input:focus');
  await product.send('window:close');
  await host.getByRole('alertdialog').getByRole('button', { name: 'End chats and continue' }).click();
  expect(await product.exited).toBe(0);
  // One DELETE comes from the chat closed by hand and one from the chat ended with the window.
  const endings = async () => (await centerOf(service)).requests.filter((line) => /^DELETE .*\/chat\//.test(line));
  await expect.poll(endings).toHaveLength(2);
});
