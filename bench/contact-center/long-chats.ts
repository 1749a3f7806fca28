/*
 * Measures an agent's page that holds ten chats of 500 lines: how soon a typed key is painted, and
 * how much thread time a new line costs. `openLongChats` fills the chats one by one and returns
 * the last, with helpers to add and to show a chat. Both figures compare within the same loaded
 * page, against a bare text area and against a short chat. A chat must be shown before lines are
 * timed in it, as the wait looks at the open message list.
 */
import { type Figure, sideBySide, type Workbench } from '../figure';
import { startSignedIn } from '../host/product';
import { threadClock } from '../host/thread-time';

const typed = 'Thank you, I am looking into it';
const linesPerTurn = 5;
/**
 * Replaces the default time limit of the waits while hundreds of lines come in.
 */
const patience = { timeout: 300_000 };

async function openLongChats(workbench: Workbench) {
  const { service, host } = await startSignedIn(workbench, 'agent');
  await host.click('.contact-center-tab .tab-selector');
  await host.waitForSelector('#queue-list [data-qa="row"]');
  await service.control('agent-status', { status: 'Available' });

  async function addChat(count: number): Promise<string> {
    const { id: chat = '' } = await service.control('queue-chat');
    await host.waitForSelector(`[id="${chat}-identifier"]`, patience);
    // A card and a sound for each line would take minutes, and hide what the list costs.
    await service.control('presence', { of: 'agent', status: 'dnd' });
    await service.control('customer-says', { chat, text: 'This is line', count });
    await host.waitForSelector(`[id="${chat}-preview"]:has-text("line ${count}")`, patience);
    return chat;
  }

  let long = '';
  // Keeps the id of the tenth chat, the one that the figures use as the long one.
  for (let chat = 0; chat < 10; chat++) long = await addChat(500);
  async function show(chat: string) {
    await host.click(`[id="${chat}"]`);
    await host.waitForSelector(`[data-qa-selected-id="${chat}"]`);
  }
  return { service, host, long, addChat, show };
}

/**
 * The input listener replaces `painted` for each key. `keyAt` is read only when that promise
 * resolves, so the next key must not be pressed before then.
 */
const timeKeys = `
addEventListener('keydown', ({ timeStamp }) => { window.keyAt = timeStamp; }, true);
addEventListener('input', () => {
  window.painted = new Promise((resolve) =>
    requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - keyAt))));
}, true);`;

/**
 * The braces keep `bare` local to the script, and the fixed position puts the area above the
 * page's own layout.
 */
const addBareTextArea = `{
  const bare = document.body.appendChild(document.createElement('textarea'));
  bare.id = 'bare';
  bare.style = 'position: fixed; top: 0; left: 300px; z-index: 9999';
}`;

export const chatKeyToPaint: Figure = {
  name: 'A key to its paint, with 10 chats of 500 lines',
  against: 'in a bare text area',
  unit: 'ms',
  limit: 2,
  async measure(workbench) {
    const { host, long, show } = await openLongChats(workbench);
    await show(long);
    await host.evaluate(timeKeys + addBareTextArea);
    // The bare one is typed into while another area hides the chats.
    const timeIn = (area: string, selector: string) => async () => {
      await host.click(`.${area}-tab .tab-selector`);
      await host.fill(selector, '');
      // Lets the work of changing the tab and clearing the field finish, or the first key would
      // pay for it.
      await host.evaluate('new Promise((resolve) => requestIdleCallback(resolve))');
      let sum = 0;
      for (const key of typed) {
        await host.keyboard.press(key);
        sum += await host.evaluate<number>('painted');
      }
      return sum / typed.length;
    };
    return sideBySide(5, { ours: timeIn('contact-center', '#agent-input'), reference: timeIn('contacts', '#bare') });
  },
};

export const chatNewLine: Figure = {
  name: 'A new line in a chat of 500 lines',
  against: 'in one of 10',
  unit: 'ms',
  limit: 3,
  async measure(workbench) {
    const { service, host, long, addChat, show } = await openLongChats(workbench);
    const busyMs = await threadClock(host);
    let lines = 0;

    async function addLine(chat: string) {
      // The number is shared by both chats, so no text repeats and the wait below can't take an
      // earlier line for the new one.
      const text = `New ${++lines}`;
      await service.control('customer-says', { chat, text });
      // Looks at the last message every 20 ms until it has the new text, then waits for its paint.
      await host.evaluate(`new Promise(function look(resolve) {
        const shown = document.getElementById('messages-container').lastElementChild.querySelector('#content');
        if (shown.textContent === '${text}') requestAnimationFrame(() => setTimeout(resolve));
        else setTimeout(look, 20, resolve);
      })`);
    }
    async function timeIn(chat: string) {
      await show(chat);
      // One line goes in before the clock is read, so what is left over from switching chats isn't
      // counted.
      await addLine(chat);
      const before = await busyMs();
      for (let line = 0; line < linesPerTurn; line++) await addLine(chat);
      return ((await busyMs()) - before) / linesPerTurn;
    }
    // The reference gets a new chat each turn, since a reused one would grow. Starting from 7
    // lines, the untimed one makes 8 and the five timed ones bring it from 9 to 13, around the 10
    // of the name.
    return sideBySide(5, { ours: () => timeIn(long), reference: async () => timeIn(await addChat(7)) });
  },
};
