/*
 * Covers the e-mails of a contact-center agent in the desktop product: reading, replying,
 * attachments, and what becomes of an unfinished reply. `startReading` signs in, queues one letter
 * and returns helpers for the page and the outbox. The tests then leave and re-enter the view in
 * various ways and compare what is shown, or what the service received, with what was typed. One
 * letter carries markup that tries to run scripts, fetch pictures and cover the page.
 */
import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { sampleBodies } from '../../service/contact-center/email/samples';
import type { ControlValues } from '../../service/controls/controls';
import { accessibilityFaults } from '../support/accessibility';
import { agentIsConnected, centerOf } from '../support/contact-center';
import { useDesktop } from '../support/desktop';
import { openTab, startSignedIn } from '../support/signed-in';

const desktop = useDesktop();

/**
 * Each piece aims at something the reading test checks. The scripts would set `window.hacked`, the
 * picture and the background would request `secret.png`, and the fixed box would lie over the
 * whole window. The names `querySelector` and `nodeName` hide DOM properties of the same name from
 * code that walks the markup.
 */
const hostile = `<form name="querySelector"><input name="nodeName"><button formaction="javascript:window.hacked=1">Claim</button></form>
  <img alt="" src="x:" onerror="window.hacked=1"><img alt="" src="/secret.png">
  <div style="position: fixed; inset: 0; z-index: 9999; pointer-events: none; background: \\75rl(/secret.png)" title="cover"></div>`;

/**
 * Queues the letter last, when the agent is connected and available. The requests are recorded
 * from before that, so whatever the letter makes the page fetch is in the list.
 */
async function startReading(letter: ControlValues<'queue-email'> = {}) {
  const { product, service, host } = await startSignedIn('agent', { desktop });
  const requested: string[] = [];
  host.on('request', (request) => requested.push(request.url()));
  await openTab(host, 'contact-center');
  await agentIsConnected(service);
  await service.control('classification', { mode: 'DISABLED' });
  await service.control('agent-status', { status: 'Available' });
  await service.control('queue-email', letter);
  const button = (name: string | RegExp) => host.getByRole('button', { name, exact: true });
  // Typing goes to whatever has the focus, so the tests wait for the text field before they use
  // the keyboard.
  const writing = () => host.locator('[aria-label="Email text"]:focus').waitFor();
  const outbox = async () => (await centerOf(service)).email.outbox;
  return { product, service, host, requested, button, writing, outbox };
}

test('what is written in pieces arrives letter by letter as it was typed', async () => {
  const { service, host, button, writing, outbox } = await startReading();
  await button('Reply').click();
  await writing();
  await host.keyboard.type('Thank you ');
  // Leaving for the list and replying again must open the same draft with the keyboard in it, or
  // "fo" would not follow "Thank you ".
  await host.getByRole('tab', { name: 'Emails' }).click();
  await button('Reply').click();
  await writing();
  await host.keyboard.type('fo');
  await button('Maximize').click();
  // There is no wait here: maximizing must keep the focus, so that the next letter completes
  // "for". The two blanks test whether both survive.
  await host.keyboard.type('r  ');
  await openTab(host, 'chat');
  await openTab(host, 'contact-center');
  await host.getByText('Thank you for').click();
  await host.keyboard.press('End');

  // The first attempt to send fails, and the text must stay editable with the keyboard back in it.
  await service.control('outage', { area: 'email-actions', kind: '500' });
  await host.keyboard.type('your ');
  await button('Send').click();
  await host.getByText('Email not sent. Try again later.').waitFor();
  await service.control('outage', { kind: 'off' });
  await writing();
  await host.keyboard.type('e-mail');
  await button('Send').click();
  // HTML folds blanks that follow one another, so the second of the two is expected as `&nbsp;`.
  await expect
    .poll(outbox)
    .toMatchObject([{ htmlBody: expect.stringContaining('>Thank you for &nbsp;your e-mail</p>') }]);
});

test('after a look at another area an e-mail is where the agent left it, and the next one begins at its top', async () => {
  // Fifty lines on either side make the letter long enough for its middle to be scrolled to, and
  // to lie far down when the letter stands at its top.
  const letter = { body: `${'<p>So far</p>'.repeat(50)}<p>The middle</p>${'<p>And on</p>'.repeat(50)}` };
  const { service, host, button, writing } = await startReading(letter);
  const middle = host.getByText('The middle');
  const middleAt = async () => (await middle.boundingBox())?.y;
  // Measures where the middle line stands on the screen, visits another area and expects it at the
  // same height. The wait for `hidden` proves that the view was really left.
  async function expectSamePlace() {
    await middle.scrollIntoViewIfNeeded();
    const place = await middleAt();
    await openTab(host, 'contacts');
    await middle.waitFor({ state: 'hidden' });
    await openTab(host, 'contact-center');
    await expect.poll(middleAt).toBe(place);
  }
  await expectSamePlace();
  await button('Close and go available').click();
  await openTab(host, 'contacts');
  await service.control('queue-email', letter);
  // The letter arrives while another area is open, so its text can be attached but not visible.
  await middle.waitFor({ state: 'attached' });
  await openTab(host, 'contact-center');
  // The middle line this far down means that the new letter did not inherit the scroll position of
  // the last one.
  await expect.poll(middleAt).toBeGreaterThan(1000);

  await button('Reply').click();
  await writing();
  await expectSamePlace();
});

test('a reply that is being written is not lost by a sign-out, a restart or the window’s X without a question', async () => {
  const { product, host, button, writing } = await startReading();
  const question = host.getByRole('alertdialog', { name: 'Email will be discarded' });
  await button('Reply').click();
  await writing();
  await openTab(host, 'settings');
  // Cancels and waits for the question to go, so that the next attempt has to raise it anew.
  async function expectQuestion() {
    await question.getByRole('button', { name: 'Cancel' }).click();
    await question.waitFor({ state: 'detached' });
  }
  await button('Sign out').click();
  await expectQuestion();
  await button('Restart').click();
  // Restarting has a confirmation of its own, and the question about the draft comes after it.
  await host.getByRole('alertdialog').getByRole('button', { name: 'Restart' }).click();
  await expectQuestion();

  // Closing twice must still leave one question, as the locator would fail on two.
  for (const _time of [1, 2]) await product.send('window:close');
  await question.waitFor();
  // Longer than a page that hangs is waited for.
  await new Promise((resolve) => setTimeout(resolve, 4000));
  await question.getByRole('button', { name: 'Discard and continue' }).click();
  expect(await product.exited).toBe(0);
});

test('an agent reads an e-mail that can do no harm, saves its files, and answers it', async () => {
  const letter = { body: sampleBodies.html + hostile, attachments: 3 };
  const { product, host, requested, button, writing, outbox } = await startReading(letter);

  await button('Claim').click();
  expect(await host.evaluate('window.hacked')).toBeUndefined();
  // The box asks to cover the window, but must be held within the body of the letter.
  expect(await host.getByTitle('cover').boundingBox()).toEqual(await host.locator('.strell-rte-body').boundingBox());
  expect(requested.filter((url) => url.includes('secret'))).toEqual([]);
  await host.getByRole('link', { name: 'Ridgeway Outfitters' }).click();
  await expect.poll(() => product.home.opened()).toEqual(['https://ridgeway.example/']);

  // Two attachments bear the same name, so the second has to be saved as "seats (1).csv" instead
  // of replacing the first.
  for (const download of await button('Download attachment seats.csv').all()) await download.click();
  const downloads = join(product.home.path, 'Downloads');
  await expect
    .poll(() => existsSync(downloads) && readdirSync(downloads).toSorted())
    .toEqual(['seats (1).csv', 'seats.csv']);

  await button('Reply').click();
  await writing();
  await host.keyboard.type('You are right.');
  await host.keyboard.press('Enter');
  await button('Add signature').click();
  await host.getByRole('option').click();
  await host.getByText('Kind regards,').waitFor();
  const pdf = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.alloc(70_000) });
  await host.setInputFiles('[data-qa="file-input"]', [pdf('credit note.pdf'), pdf('another.pdf')]);
  await button('Delete attachment another.pdf').focus();
  // Held, the key must not remove the next file too.
  for (const _time of [1, 2]) await host.keyboard.down('Enter');
  await host.keyboard.up('Enter');
  // Waits until no upload shows progress, so that the file is complete when the reply is sent.
  await host.locator('[data-qa="upload-attachment"]:not(:has([role="progressbar"]))').waitFor();
  // Leaves out faults of the field named `nodeName`, which comes from the letter and not from the
  // product.
  expect((await accessibilityFaults(host)).filter((fault) => !fault.includes('nodeName'))).toEqual([]);
  await host.getByText('Kind regards,').click();
  await host.keyboard.press('End');
  await host.keyboard.type(' as ever');
  await button('Send').click();

  // The `s` flag lets the dots cross line breaks, so the pattern checks the order: reply,
  // signature, quote. The stored size shows that the file arrived whole.
  await expect.poll(outbox).toMatchObject([
    {
      htmlBody: expect.stringMatching(/You are right\..*Kind regards, as ever.*<blockquote.*Desk phone seats/s),
      attachments: [{ name: 'credit note.pdf', storedBytes: 70_000 }],
    },
  ]);
});
