/*
 * Plays an agent at the chat screen with mouse and keyboard, against a contact centre run for the
 * tests. `control` acts for the customer and the server, `openChat` brings the screen to a first
 * chat ready for typing, and `sentLines` tells what the centre received. Results are checked on
 * the page and at the centre, and where a request must not be made twice or at all, in the list of
 * dispatched actions. A test that needs another classification mode sets it before the chat
 * arrives.
 */
import { isAnyOf } from '@reduxjs/toolkit';
import { fireEvent, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { AgentRoute, AgentStatus } from '../../../model';
import { chatsActions, errorActions, selectChats, selectCurrentStatusName } from '../../../state';
import { answerInstead } from '../../../testing/answer-instead';
import { byId } from '../../../testing/render-view';
import { useContactCenter } from '../../../testing/start-agent';
import { startChatting } from '../../../testing/start-chatting';
import { refuseLatePresses } from '../late-press';

// The test with a held Enter counts on this: a repeated keydown has to come back cancelled.
beforeAll(pressHeldKeysOnce);
const stage = useContactCenter();
/**
 * Looks up the service at each call, not once while the module loads.
 */
const control: typeof stage.service.control = (...args) => stage.service.control(...args);

const find = (id: string) => document.getElementById(id);
const input = () => byId('agent-input') as HTMLTextAreaElement;
/**
 * The first button of the footer; that of the status menu comes after it.
 */
const closeButton = () => within(byId('chat-classification-footer')).getAllByRole('button')[0] as HTMLButtonElement;
const textsOf = (selector: string) => [...document.querySelectorAll(selector)].map(({ textContent }) => textContent);
const bubbles = () => textsOf('.message [data-qa="content"]');
/**
 * Undefined when the focus is on something other than a message.
 */
const focusedText = () => document.activeElement?.querySelector('[data-qa="content"]')?.textContent;

/**
 * What the centre has from the agent in the chat at this index, as in "NORMAL Hello". System lines
 * are dropped, and an index without a chat gives an empty list.
 */
async function sentLines(chat = 0) {
  const { fromAgent = [] } = (await stage.center()).chats[chat] ?? {};
  return fromAgent.flatMap(({ type, content }) => (type === 'SYSTEM' ? [] : `${type} ${content}`));
}

/**
 * Waits for the text input, so that a test doesn't type before the chat is drawn.
 */
async function openChat(values?: Parameters<Awaited<ReturnType<typeof startChatting>>['arrive']>[0]) {
  const { agent, arrive } = await startChatting(stage, { views: true });
  const id = await arrive(values);
  await screen.findByRole('textbox', { name: 'Message text' });
  return { agent, arrive, id, user: userEvent.setup() };
}

test('each chat keeps its own unsent text, and what arrives meanwhile is counted and leaves the caret alone', async () => {
  const { arrive, id: first, user } = await openChat();
  // Eight characters and two steps back leave the caret at 6, where it must still be after the
  // other chat's messages have come in.
  await user.type(input(), 'For Maya{ArrowLeft}{ArrowLeft}');
  const second = await arrive({ kind: 'sms' });
  // Two lines are sent here and three counted, so one was unread already.
  await control('customer-says', { chat: second, text: 'Hello', count: 2 });
  await screen.findByRole('img', { name: 'New messages: 3' });
  expect([document.activeElement, input().selectionStart]).toEqual([input(), 6]);
  expect(byId(second).textContent).toMatch(/^\+1 415 555 0131SMS3Henrik Aalto: Hello 2/);

  await user.click(byId(second));
  expect(input().value).toBe('');
  expect(byId('new-messages-starter').textContent).toMatch(/^NEW MESSAGESHello 1/);
  expect(find('contact-details-user-id')).toBeNull();
  // Shift+Enter breaks the line and Enter sends. The blanks at both ends are gone from what
  // arrives.
  await user.type(input(), ' For{Shift>}{Enter}{/Shift}Henrik {Enter}');
  await expect.poll(() => sentLines(1)).toEqual(['NORMAL For\nHenrik']);

  // The unsent text is back, with the caret at its end, 8, and no longer at 6. Nothing of it has
  // reached the customer.
  await user.click(byId(first));
  expect([input().value, input().selectionStart]).toEqual(['For Maya', 8]);
  expect(await sentLines(0)).toEqual([]);
  // Having been looked at once, the second chat has neither the marker for new messages nor a
  // count.
  await user.click(byId(second));
  expect([find('new-messages-starter'), find(`${second}-unread`)]).toEqual([null, null]);
});

test('the first chat, and one chosen by the mouse, can be written to at once; the keyboard stays in the list', async () => {
  const { arrive, id: first, user } = await openChat();
  expect(document.activeElement).toBe(input());
  const second = await arrive();
  await user.click(byId(second));
  await user.keyboard('Hi ');
  await user.click(byId(first));
  await user.keyboard('Hello');
  // Focus alone doesn't select. Enter then chooses the second chat, whose unsent "Hi " appears
  // while the focus stays on its entry.
  byId(first).focus();
  await user.keyboard('{ArrowDown}{Enter}');
  expect([input().value, document.activeElement]).toEqual(['Hi ', byId(second)]);
});

test('what is typed after a click on Whisper reaches no customer', async () => {
  const { user } = await openChat();
  // The keys go to whatever has the focus, so the click on the button must also bring the cursor
  // back to the text.
  await user.click(byId('whisper-mode-button'));
  await user.keyboard('Be careful{Enter}');
  await expect.poll(() => sentLines()).toEqual(['WHISPER Be careful']);
});

test('what is wrong with one chat leaves the others alone, and a line of a megabyte is cut', async () => {
  const { id: sound, user } = await openChat();
  // Sends a raw hub event, with values that the centre's own chats wouldn't have.
  const event = (name: string, ...values: unknown[]) =>
    control('hub-event', { hub: 'ChatHub', event: name, arguments: JSON.stringify(values) });
  // An object where a text belongs makes the entry fail to render. The error text lies inside the
  // button, so a click on it still selects the chat.
  await event('OpenChatSession', { Id: 'odd', ServiceType: {}, StartDateUTC: '2026-01-05T09:00:00' }, true);
  await user.click(await screen.findByText('Component failed to render'));
  expect(byId('odd').ariaSelected).toBe('true');
  await user.click(byId(sound));
  // A million characters come in; a hundred thousand and an ellipsis are shown.
  await event('SendChatMessage', sound, { Content: 'x'.repeat(1e6), MessageType: 'Normal' });
  await expect.poll(bubbles).toContainEqual(`${'x'.repeat(100_000)}…`);
});

test('the end of a chat never leads the keys into another one', async () => {
  const { agent, arrive, id: first, user } = await openChat();
  const [second, third] = [await arrive(), await arrive()];
  // Priya is the third chat. When the second ends, typing in hers goes on undisturbed and the text
  // becomes "For Priya".
  await user.click(await screen.findByRole('option', { name: /Priya/ }));
  await user.type(input(), 'For ');
  agent.dispatch(chatsActions.agentEndsChat({ chatId: second }));
  await expect.poll(() => find(second)).toBeNull();
  await user.keyboard('Priya');
  expect([byId(third).ariaSelected, input().value]).toEqual(['true', 'For Priya']);

  // Now the chat being written in ends and the first takes its place. The keys that follow must
  // not land in its input.
  agent.dispatch(chatsActions.agentEndsChat({ chatId: third }));
  await expect.poll(() => byId(first).ariaSelected).toBe('true');
  await user.keyboard(' too');
  expect(input().value).toBe('');
});

// The counterpart of the test before: with no text begun, there is nothing to go astray, and the
// cursor moves on.
test('a chat in which nothing is being written hands the cursor to the next', async () => {
  const { agent, arrive, id } = await openChat();
  await arrive();
  expect(document.activeElement).toBe(input());
  agent.dispatch(chatsActions.agentEndsChat({ chatId: id }));
  await expect.poll(() => find(id)).toBeNull();
  expect(document.activeElement).toBe(input());
});

test('a held Enter closes one chat, and a chat that comes back can be closed again', async () => {
  // With classification off, a single press closes; otherwise it would first lead to the form.
  await control('classification', { mode: 'DISABLED' });
  const { agent, arrive, id, user } = await openChat();
  await arrive();
  const endings = () => agent.actions.filter(chatsActions.agentEndsChat.match).map(({ payload }) => payload.chatId);
  closeButton().focus();
  // The key goes down and stays down while the first chat disappears.
  await user.keyboard('{Enter>}');
  await expect.poll(() => find(id)).toBeNull();
  // `fireEvent` returns false when the default was prevented, so the repeat doesn't click the next
  // chat's button.
  expect(fireEvent.keyDown(closeButton(), { key: 'Enter', repeat: true })).toBe(false);
  await user.keyboard('{/Enter}');
  // Else the first blank to the next customer would close that chat too.
  expect(document.activeElement).toBe(input());

  // Offers the same id again. The second close has to go out like the first, so nothing may be
  // remembered about a closed id.
  const offer = [{ Id: id, ServiceType: 'Website chat', StartDateUTC: '2026-01-05T09:00:00' }, false];
  await control('hub-event', { hub: 'ChatHub', event: 'OpenChatSession', arguments: JSON.stringify(offer) });
  await user.click(await screen.findByRole('option', { name: /You were added/ }));
  await user.click(closeButton());
  expect(endings()).toEqual([id, id]);
});

test.each(['DISABLED', 'OPTIONAL'] as const)(
  'a last line that hangs is sent once, though the agent looks elsewhere meanwhile and presses Close again: %s',
  async (mode) => {
    await control('classification', { mode });
    const { agent, id, user } = await openChat();
    // The promise's function runs at once, so `cutOff` is the real one by the time it is called.
    let cutOff = () => {};
    const hanging = new Promise<never>((_resolve, reject) => {
      cutOff = () => reject(new TypeError('Failed to fetch'));
    });
    const stop = answerInstead(new RegExp(`^POST .*${id}`), () => hanging);
    await user.type(input(), 'Goodbye{Enter}');
    // In this mode the first click leads to the form and the next one closes.
    if (mode === 'OPTIONAL') await user.click(closeButton());
    await user.click(closeButton());
    // Going to another view and back takes the footer off the page and makes a new one. Its button
    // must know from the store that this chat is already closing.
    await agent.host.navigate(AgentRoute.Statistics);
    await expect.poll(() => find('chat-container')).toBeNull();
    await agent.host.navigate(AgentRoute.ChatView);
    await expect.poll(() => find('chat-container')).not.toBeNull();
    await user.click(closeButton());
    // The order matters: requests are answered normally again before the hanging one fails, so
    // that a further attempt gets through.
    stop();
    cutOff();
    await expect.poll(async () => (await stage.center()).chats[0]?.state, { timeout: 5000 }).toBe('ended');
    expect(await sentLines()).toEqual(['NORMAL Goodbye']);
    expect(agent.actions.filter(chatsActions.agentEndsChat.match)).toHaveLength(1);
  },
);

// A close longer than 500 ms refuses presses for 250 ms: after 1000 ms a press at 100 is refused
// and one at 300 is meant. A quick close refuses none. The held Enter comes 500 ms later, past
// that time, and is still refused.
test.each<[number, number, string[], boolean]>([
  [1000, 100, ['Enter', 'Enter held'], false],
  [1000, 100, ['Close'], false],
  [1000, 300, ['Enter'], true],
  [1000, 300, ['Close'], true],
  [0, 100, ['Enter'], true],
  [0, 100, ['Close'], true],
])('after a close of %i ms, and %i more, %j reaches the next chat: %s', async (closingMs, ms, presses, isMeant) => {
  await control('classification', { mode: 'DISABLED' });
  const { agent, arrive, id: first, user } = await openChat();
  // The next chat gets an unsent text, so an Enter that slips through would really send something.
  await user.click(byId(await arrive()));
  await user.keyboard('Half');
  await user.click(byId(first));
  // Fakes this one clock only; the timers behind the polling keep running.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  // This clock begins anew, with earlier closes in its future.
  refuseLatePresses(Number.POSITIVE_INFINITY);
  // The call above set the limit to 250 ms from now, so 300 ms later nothing is refused any more.
  vi.advanceTimersByTime(300);
  // The clock moves on while the request to close is being answered, which makes the close seem to
  // take that long.
  answerInstead(/^DELETE/, (_request, send) => {
    vi.advanceTimersByTime(closingMs);
    return send();
  });
  fireEvent.click(closeButton());
  await expect.poll(() => find(first)).toBeNull();

  // Empties the array in place, so that the close just made isn't counted below.
  agent.actions.length = 0;
  vi.advanceTimersByTime(ms);
  for (const press of presses) {
    const repeat = press.endsWith('held');
    if (repeat) vi.advanceTimersByTime(500);
    if (press === 'Close') fireEvent.click(closeButton());
    else fireEvent.keyDown(input(), { key: 'Enter', code: 'Enter', repeat });
  }
  // A press can do harm in two ways, by closing the next chat or by sending its text; either
  // counts.
  const reachesCustomer = isAnyOf(chatsActions.agentEndsChat, chatsActions.sendMessageToChat);
  expect(agent.actions.some(reachesCustomer)).toBe(isMeant);
});

test('nothing is sent that is blank, too long, still being composed, or typed without a connection', async () => {
  const { agent, user } = await openChat();
  // Sets the text in one go instead of typing a thousand characters.
  const write = (value: string) => fireEvent.change(input(), { target: { value } });
  await user.type(input(), '  {Enter}');
  // One character above the limit; the 1024 further down are just within it.
  write('x'.repeat(1025));
  await screen.findByText('This message is too long, please shorten the message');
  await user.keyboard('{Enter}');
  write('にほん');
  // This Enter confirms the characters being composed and isn't meant to send them.
  fireEvent.keyDown(input(), { code: 'Enter', isComposing: true });
  // Without a connection the text must stay in the input and not be lost.
  agent.dispatch(errorActions.showNoConnectionError({ type: 'noInternetConnection' }));
  await user.keyboard('{Enter}');
  expect(input().value).toBe('にほん');
  expect(agent.actions.filter(chatsActions.sendMessageToChat.match)).toEqual([]);

  agent.dispatch(errorActions.hideNoConnectionError());
  write('x'.repeat(1024));
  await user.click(screen.getByRole('button', { name: 'Whisper Mode' }));
  await user.click(screen.getByRole('button', { name: 'Send message' }));
  await expect.poll(sentLines).toEqual([`WHISPER ${'x'.repeat(1024)}`]);
});

test('a line that failed is marked, is the first stop after the tabs, and goes again', async () => {
  const { id, user } = await openChat();
  await control('outage', { kind: '500', area: 'proxy' });
  await user.type(input(), 'Hello{Enter}');
  const resend = await screen.findByRole('button', { name: 'Resend' });
  expect(byId(`${id}-preview`).textContent).toBe('Failed: Hello');

  await control('outage', { kind: 'off' });
  // From the tab, the Tab key looks for a failed line first, so the button to resend comes before
  // new messages and the text input.
  byId('content-tab').focus();
  await user.tab();
  expect(document.activeElement).toBe(resend);
  await user.keyboard('{Enter}');
  await expect.poll(() => byId(`${id}-preview`).textContent).toBe('You: Hello');
  // The centre has the line once, and the page shows it once: the failed bubble was replaced, not
  // joined by a second. The slice skips the bubble that was there before.
  expect(await sentLines()).toEqual(['NORMAL Hello']);
  expect(bubbles().slice(1)).toEqual(['Hello']);
  // The focused button is gone after the resend, so the cursor has to be handed to the input.
  expect([document.activeElement, document.querySelector('.btn-resend')]).toEqual([input(), null]);
});

test('a predefined message is found by its title, and replaces the text', async () => {
  const { user } = await openChat();
  const titles = () => textsOf('#pre-defined-messages-container .option');
  await user.type(input(), 'Old');
  await user.click(byId('pre-defined-messages-button'));
  // Two letters leave six titles listed; the third narrows them to one, whatever the case of the
  // letters.
  await user.keyboard('WE');
  expect(titles()).toHaveLength(6);
  await user.keyboard('L');
  expect(titles()).toEqual(['Welcome']);
  await user.keyboard('{ArrowDown}{Enter}');
  expect(input().value).toMatch(/^Hello, and welcome/);
  expect([document.activeElement, titles()]).toEqual([input(), []]);

  await user.click(byId('pre-defined-messages-button'));
  await user.keyboard('Greetings');
  screen.getByText('Nothing found');
  // The same button that opens the list closes it.
  await user.click(byId('pre-defined-messages-button'));
  expect(find('pre-defined-messages-container')).toBeNull();
});

test('the arrow keys reach every line of transcript, history and conversation', async () => {
  const { user } = await openChat({ kind: 'after-chatbot', inquiry: 'Refund?' });
  await control('customer-says', { text: 'Hello' });
  await expect.poll(bubbles).toHaveLength(6);
  expect(byId('chatWasRedirectedToQueueLabel').textContent).toBe('Chat was redirected to Website chat');

  // Leads from the input to the last message. The first arrow down wraps round to the top, so as
  // many presses as there are lines visit each in order and end on the last.
  await user.type(input(), '{Shift>}{Tab}{/Shift}');
  const visited = [];
  for (const _ of bubbles()) {
    await user.keyboard('{ArrowDown}');
    visited.push(focusedText());
  }
  expect(visited).toEqual(bubbles());
  // One step up from the last line is the customer's inquiry.
  await user.keyboard('{ArrowUp}');
  expect(focusedText()).toBe('Refund?');
  await user.tab({ shift: true });
  expect(document.activeElement).toBe(byId('content-tab'));
});

test('markup stays text; who types is told; a customer who has left can no longer be written to', async () => {
  // `$&` and `{1}` mean something to text replacement and to string formatting, so the name shows
  // whether either treats it as more than text.
  const customer = '<img src=x> $& {1}';
  const text = '<script>alert(1)</script><a href="javascript:alert(1)">Pay</a>';
  await openChat({ kind: 'from-colleague', customer });
  await control('customer-says', { text });
  await expect.poll(bubbles).toContain(text);
  // A count of 0 brings no line, just the sign that someone is typing. As the colleague joins in
  // and leaves, the notice has to follow.
  await control('customer-says', { count: 0 });
  await screen.findByText('Customer is typing...');
  await control('customer-says', { count: 0, who: 'colleague' });
  await screen.findByText('Customer and agent are typing...');
  await control('customer-leaves', { who: 'colleague' });
  await screen.findByText('Customer is typing...');

  await control('customer-leaves');
  await expect.poll(() => find('customer-left')?.textContent).toContain(`${customer} left the chat at `);
  // With the customer gone there is no input, and none of the markup sent before has become an
  // element.
  expect(find('agent-input')).toBeNull();
  expect(byId('content-tabpanel').querySelector('script, a, img')).toBeNull();
});

test('a mandatory classification holds its own chat only, and a double click closes one chat', async () => {
  await control('classification', { mode: 'DISABLED' });
  const { agent, arrive, id: first, user } = await openChat();
  await arrive();
  // The mode changes between arrivals: the first two chats came without classification, and only
  // the third has to be classified.
  await control('classification', { mode: 'MANDATORY' });
  const strict = await arrive();
  await user.click(await screen.findByRole('option', { name: /Priya/ }));
  await user.click(screen.getByRole('button', { name: 'Go to classification' }));
  expect([closeButton().textContent, closeButton().disabled]).toEqual(['Fill in mandatory fields', true]);

  await user.click(byId(first));
  expect(find('classification-tab')).toBeNull();
  await user.click(closeButton());
  await agent.expect(selectChats).toHaveLength(2);
  await expect.poll(() => closeButton().ariaBusy).toBeNull();
  // The second click of a double click falls on the button of the chat that has moved up, and must
  // do nothing. A single click afterwards does close it.
  fireEvent.click(closeButton(), { detail: 2 });
  expect(agent.actions.filter(chatsActions.agentEndsChat.match)).toHaveLength(1);
  await user.click(closeButton());

  const data = { callerType: 'Prospect', mainSubject: 'Complaint', resolution: 'Solved', notes: 'Calm again' };
  agent.dispatch(chatsActions.updateDisposition({ chatId: strict, data }));
  await user.click(await screen.findByRole('button', { name: 'Go to classification' }));
  // The status menu is there because one chat is left. Choosing a status from it also closes that
  // chat, with its classification saved.
  await user.click(within(byId('status-selector-container')).getByRole('button'));
  await user.click(await screen.findByText('Lunch'));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyOther);
  expect((await stage.center()).classifications).toMatchObject([{ id: strict, disposition: data }]);
});
