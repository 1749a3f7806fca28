/*
 * Plays an agent's interactions in the page: calls, chats, emails and the mixes of them that make
 * up one round. A `Work` has the service queue something, operates the page through the desk and
 * awaits `pause` between steps, where the caller may bring in a disturbance. What the page has
 * taken goes into the desk's ledger under the interaction's id, to be compared with the service
 * later. The small functions for dialling, conversing and closing are shared, so a change in one
 * reaches several kinds of interaction.
 */
import type { Locator } from 'playwright-core';
import { closing, type Desk, until } from './desk';

/** Between two steps of an interaction: here something can go wrong. */
type Pause = () => unknown;

export interface Work {
  label: string;
  /** How many interactions it is. */
  count?: number;
  /** It takes more steps than an agent would begin again after a failure. */
  isDelicate?: boolean;
  run(desk: Desk, pause: Pause): Promise<void>;
}

const notesField = '#interaction-notes-input';

/**
 * With `talk`, the call counts as delicate and is left undisturbed. `talk` then has to bring the
 * call to its end itself, since `run` goes straight on to waiting for the closing button.
 */
const call = (label: string, talk?: (desk: Desk, bar: Locator) => Promise<void>): Work => ({
  label,
  isDelicate: talk !== undefined,
  async run(desk, pause) {
    const { host, service, ledger } = desk;
    const bar = host.getByRole('region', { name: 'Contact-center call' });
    const { id = '' } = await service.control('queue-call');
    await pause();
    await desk.press('Answer', bar.getByText('Connected'));
    await pause();
    if (talk) await talk(desk, bar);
    else await desk.press('End call', bar.getByText('Call ended').or(desk.button(closing)));
    await pause();
    await desk.button(closing).waitFor();
    // Without its settings, which may have failed, a call is closed unclassified.
    if (await host.locator(notesField).isVisible()) {
      const text = desk.write('Called about');
      await host.fill(notesField, text);
      // Pushed without `isInDoubt`, so exactly one copy has to be at the service. If the notes
      // field was not visible, nothing is pushed and nothing is expected.
      ledger.classifications.push({ id, text });
    }
    await pause();
    await desk.close();
  },
});

/**
 * Picks a colleague's landline and confirms. The conference goes through here too, although the
 * button's id speaks of a transfer.
 */
async function dial({ host }: Desk, colleague: string) {
  await host.getByRole('tabpanel').locator('input').first().fill(colleague);
  await host.getByRole('option', { name: colleague }).click();
  await host.getByRole('radio', { name: /landline/ }).click();
  await host.click('#complete-call-transfer');
}

const heldCall = call('call on hold', async ({ service }, bar) => {
  const hold = bar.getByRole('button', { name: 'Hold' });
  // The same button holds the call and takes it back. Waiting for "On hold" in between keeps the
  // second click from coming before the first has taken effect.
  await hold.click();
  await bar.getByText('On hold').waitFor();
  await hold.click();
  await bar.getByText('Connected').waitFor();
  // The other side ends this call, so the agent presses no "End call".
  await service.control('hang-up');
});

const transfer = call('transfer', async (desk, bar) => {
  await bar.getByRole('button', { name: 'Transfer' }).click();
  await dial(desk, 'Amara');
});

const conference = call('conference', async (desk, bar) => {
  await bar.getByRole('button', { name: 'Add to call' }).click();
  await dial(desk, 'Lucía');
  await bar.getByRole('button', { name: 'Join' }).click();
  await bar.getByText('Conference').waitFor();
  await bar.getByRole('button', { name: 'End call' }).click();
});

/**
 * One exchange: a line of the agent's and the customer's reply to it. The line enters the ledger
 * after the field has emptied, which is the page's sign that it took the text; while the text
 * stays in the field, Enter is pressed again.
 */
async function converse(desk: Desk, id: string, pause: Pause) {
  const { host, service, ledger } = desk;
  const text = desk.write('Good day');
  await host.fill('#agent-input', text);
  // Without a connection it stays in the field.
  await until('the line in the chat', async () => {
    await host.press('#agent-input', 'Enter');
    return (await host.inputValue('#agent-input')) === '';
  });
  ledger.lines.push({ id, text });
  await service.control('customer-says', { chat: id, text: desk.write('Thank you') });
  await pause();
}

/** Looks for a moment: a line that fails before the agent's eyes is left so, and one sent again can fail again. */
async function resendFailedLines(desk: Desk) {
  // Several lines may have failed, so the first button is clicked until none has shown for 200 ms.
  // The timeout's rejection becomes `false` and ends the loop.
  const resend = desk.button('Resend').first();
  const shows = () =>
    resend.waitFor({ timeout: 200 }).then(
      () => true,
      () => false,
    );
  while (await shows()) await resend.click();
}

/**
 * The chat must already be the open one, because nothing here selects it by its id. The notes are
 * filled in before the return to the content tab, so failed lines are sent again shortly before
 * closing.
 */
async function closeChat(desk: Desk, id: string, button: string, pause: Pause) {
  const { host, ledger } = desk;
  await resendFailedLines(desk);
  await desk.button('Go to classification').click();
  await pause();
  const text = desk.write('Chatted about');
  await host.fill(notesField, text);
  // What has failed meanwhile shows only there.
  await host.click('#content-tab');
  await resendFailedLines(desk);
  await host.click('#classification-tab');
  // Taken before the pause, so that refusals during the pause count as well. With 2 before and 3
  // after closing, the entry is in doubt: the ledger then accepts that it is missing at the
  // service, but still reports two copies.
  const before = await desk.closeToasts();
  await pause();
  await desk.button(button).click();
  // Refusals are compared after the chat has left the page; earlier, one caused by the closing
  // could be missed.
  await host.locator(`[id="${id}"]`).waitFor({ state: 'detached' });
  ledger.classifications.push({ id, text, isInDoubt: (await desk.refusals()) > before });
}

const chat: Work = {
  label: 'chat',
  async run(desk, pause) {
    const { id = '' } = await desk.service.control('queue-chat');
    await pause();
    // An attribute selector takes an id as it is, whereas `#` would need escaping for an id that
    // begins with a digit.
    await desk.host.click(`[id="${id}"]`);
    await converse(desk, id, pause);
    await converse(desk, id, pause);
    await closeChat(desk, id, closing, pause);
  },
};

const twoChats: Work = {
  label: 'two chats',
  count: 2,
  isDelicate: true,
  async run(desk, pause) {
    const { host, service } = desk;
    const { id: first = '' } = await service.control('queue-chat');
    await host.click(`[id="${first}"]`);
    const { id: second = '' } = await service.control('queue-chat', { kind: 'sms' });
    // Two exchanges in the first chat with one in the second between them. Entries carry the
    // chat's id, so a line that landed in the wrong chat shows up as a difference.
    for (const id of [first, second, first]) {
      await host.click(`[id="${id}"]`);
      await converse(desk, id, pause);
    }
    // This button has to bring up the second chat, as the next `closeChat` starts without clicking
    // on it.
    await closeChat(desk, first, 'Close interaction and open next chat', pause);
    await closeChat(desk, second, closing, pause);
  },
};

const answer = (button: 'Reply' | 'Forward'): Work => ({
  label: button,
  async run(desk, pause) {
    const { host, service, ledger } = desk;
    const { id = '' } = await service.control('queue-email');
    await desk.button('Go to classification').waitFor();
    await pause();
    await desk.press(button, host.locator('[aria-label="Email text"]'));
    if (button === 'Forward') {
      // Typed to wherever the focus is after "Forward", so the recipient's field must have
      // received it by then. The body is focused explicitly afterwards.
      await host.keyboard.type('noor@halden.example');
      await host.keyboard.press('Enter');
    }
    const text = desk.write('You are right');
    await host.focus('[aria-label="Email text"]');
    await host.keyboard.type(text);
    await pause();
    await desk.press('Send', desk.button('Go to classification'));
    // A reply is never marked as in doubt: once "Send" has led back to the classification button,
    // the outbox must hold it exactly once.
    ledger.replies.push({ id, text });
    await pause();
    await desk.button('Go to classification').click();
    const notes = desk.write('Wrote about');
    await host.fill(notesField, notes);
    await pause();
    // Taken after the pause, so what counts here is a refusal that comes with the closing.
    const before = await desk.closeToasts();
    await desk.close();
    ledger.classifications.push({ id, text: notes, isInDoubt: (await desk.refusals()) > before });
  },
});

/**
 * Repeats one and the same object, which works because a `Work` keeps no state between runs. The
 * list below has 29 entries, and since the two chats count twice, they make 30 interactions.
 */
const times = (count: number, work: Work) => Array<Work>(count).fill(work);

/** What every 30 interactions consist of, so that the first can be held against the last. */
export const works: readonly Work[] = [
  ...times(7, call('call')),
  heldCall,
  transfer,
  conference,
  ...times(8, chat),
  twoChats,
  ...times(9, answer('Reply')),
  answer('Forward'),
];
