/*
 * Drives the e-mail screens as an agent would, through roles and accessible names, against a
 * contact center that the tests can steer. Results are checked on both sides: in the page or the
 * agent's store, and in the mails, drafts and outbox that the center holds. Most steps run
 * asynchronously, so the tests wait by finding or polling and look directly only once an earlier
 * wait has settled the matter. Two helpers bring an agent to the starting point, either idle or
 * reading an assigned e-mail.
 */
import { fireEvent, screen, within } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { beforeAll, expect, test, vi } from 'vitest';
import { ignoreHastyAnswers } from '#kit/hasty-answers';
import { emailService } from '../../backend';
import { AgentStatus, AttachmentUploadState, addToDate, startOfToday } from '../../model';
import {
  agentStatusActions,
  availablePayload,
  emailActions,
  selectCurrentStatusName,
  selectForwardEmail,
  selectIsEmailBusy,
  selectIsEmailEnabled,
  selectMailId,
  selectReplyEmail,
} from '../../state';
import { answerInstead } from '../../testing/answer-instead';
import { startAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
/**
 * Fetches the center's e-mail state anew at each call, which is why it can be handed to
 * expect.poll as it is.
 */
const held = async () => (await stage.center()).email;
const patience = { timeout: 10_000 };
const find = (role: string, name: string | RegExp) => screen.findByRole(role, { name }, patience);
/**
 * Waits for the control before clicking, so that a press may directly follow a step that changes
 * the screen.
 */
const press = async (name: string | RegExp, role = 'button') => userEvent.click(await find(role, name));

beforeAll(async () => {
  // The editor measures its caret, and this page has no layout.
  const { getBoundingClientRect, getClientRects } = Element.prototype;
  // Ranges borrow the measuring methods of elements. These have to be bound to a real element,
  // here the body, since a Range can't serve as their receiver.
  Object.assign(Range.prototype, {
    getBoundingClientRect: getBoundingClientRect.bind(document.body),
    getClientRects: getClientRects.bind(document.body),
  });
  // Loads the lazy screens before the first test, so that no test spends its waiting time on the
  // import.
  await import('./screens-with-editor');
});

/**
 * Classification is turned off before the agent starts. Waiting until e-mail is enabled keeps the
 * tests from acting on a page that is still starting up.
 */
async function startIdle() {
  await stage.service.control('classification', { mode: 'DISABLED' });
  const agent = await startAgent(stage, { views: true, features: ['emailTemplates'] });
  await agent.expect(selectIsEmailEnabled).toBe(true);
  return agent;
}

/**
 * The agent becomes available first and then an e-mail is queued, which is assigned and opens by
 * itself. The heading differs from the subject only where a test makes the service withhold it.
 */
async function startReading(heading = 'Invoice') {
  const agent = await startIdle();
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await stage.service.control('queue-email', { subject: 'Invoice' });
  await find('heading', heading);
  return agent;
}

test('a new e-mail needs a recipient, asks about its subject, and takes the address that was still being typed', async () => {
  await startIdle();
  await press('New email');
  await press('Send');
  expect((await screen.findByRole('alert')).textContent).toBe('Recipient is required');

  // The semicolon and the comma each end an entry, so the first two become recipients at once. The
  // last has no separator behind it and is still plain text in the field when Send is pressed.
  await userEvent.type(await find('textbox', 'To'), 'a@a.example;wrong,Bo Berg <b@a.example>');
  await screen.findByText('wrong is not a valid e-mail address.', {}, patience);
  await press('Delete recipient wrong');
  await expect.poll(() => screen.queryByRole('alert')).toBeNull();
  await press('Send');
  // The search is limited to the dialog because the screen behind it has a Send button as well.
  await userEvent.click(within(await find('dialog', 'Subject missing')).getByRole('button', { name: 'Send' }));
  // Exactly two recipients: the deleted entry is gone, and the one without a separator was taken
  // along, reduced to its address.
  await expect.poll(held).toMatchObject({ outbox: [{ to: [{ address: 'a@a.example' }, { address: 'b@a.example' }] }] });
});

test('a new e-mail is found again from the dashboard, and an assignment that crossed it goes back', async () => {
  const agent = await startIdle();
  await press('New email');
  await userEvent.type(await find('textbox', 'Subject'), 'Your order');
  await press('Home', 'tab');
  // Spied on before the event is sent, so that the call it sets off can't be missed.
  const giveBack = vi.spyOn(emailService, 'sendEmailToQueue');
  const assignment = { BindingId: 'b', MailId: 'crossed', QueueId: 7 };
  await stage.service.control('hub-event', {
    event: 'NotifyEmailAssigment',
    hub: 'AgentHub',
    arguments: JSON.stringify([assignment]),
  });
  // The assignment that arrives while a new e-mail is open goes back to the queue it came from,
  // here 7. The mail id checked below stays null: the assignment has not taken the place of the
  // draft.
  await expect.poll(() => giveBack.mock.calls).toEqual([['crossed', 7, 'Priority5']]);
  giveBack.mockRestore();
  expect(agent.select(selectMailId)).toBeNull();

  await press('Emails', 'tab');
  expect(await find('textbox', 'Subject')).toHaveProperty('value', 'Your order');
});

test('a reply takes no typing while Send waits for the check of the addresses, and is back if one is bad', async () => {
  const agent = await startReading();
  await press('Reply');
  const text = await find('textbox', 'Email text');
  // Typing is blocked either by an inert ancestor or by the field leaving the page, and both count
  // as closed.
  const isOpen = () => !text.closest('[inert]') && text.isConnected;
  // Puts the reply into the state of a running address check by hand, so that the test decides
  // when it ends.
  agent.dispatch(emailActions.setValidationInProgress());
  await press('Send');
  await expect.poll(isOpen).toBe(false);
  expect(await find('button', 'Send')).toMatchObject({ ariaBusy: 'true' });

  const { draftId = '' } = agent.select(selectReplyEmail);
  const validation = { address: { invalid: true, errorMessages: ['Nobody lives there'] } };
  // The bad address is recorded before the check is reported as finished, because the end of the
  // check is what lets the waiting Send go on or give up.
  agent.dispatch(emailActions.updateDraftHeaderValidation({ draftId, headerName: 'to', validation }));
  agent.dispatch(emailActions.updateAddressesValidation({}));
  await expect.poll(isOpen).toBe(true);
  // The text being open again isn't enough: the reply must not have left either.
  expect((await held()).outbox).toEqual([]);
});

test('an e-mail of which the service tells little more than the id is announced, read and forwarded', async () => {
  // Lets the ordinary answer come and keeps just the ids from it. Sender, recipient address and
  // file name become null, for messages and drafts alike.
  answerInstead(/Email(Message|Draft)\/[^/]+$/, async (_request, send) => {
    const { mailId, draftId } = await (await send()).json();
    const to = [{ name: 'Undisclosed recipients', address: null }];
    return Response.json({ mailId, draftId, from: null, to, attachments: [{ attachmentId: '1', fileName: null }] });
  });
  const agent = await startReading('No subject');
  expect(agent.host.showEmailNotification).toHaveBeenCalledOnce();
  await find('button', 'Download attachment');
  screen.getByText('Undisclosed recipients');
  // Empty fields must not leak into the page as the words that JavaScript makes of them.
  expect(document.body.textContent).not.toMatch(/null|undefined|NaN/);
  await press('Forward');
  await find('button', 'Delete attachment');
  await find('button', 'Delete recipient Undisclosed recipients');
});

test('a template that comes late leaves the cursor in the subject', async () => {
  const agent = await startReading();
  await press('Reply');
  const [text, subject] = [await find('textbox', 'Email text'), await find('textbox', 'Subject')];
  // The reply focuses its text by itself. Waiting for that first keeps this late focus from being
  // mistaken for the one under test.
  await expect.poll(() => document.activeElement).toBe(text);
  // The subject is typed in two parts with the template arriving in between. If the insertion took
  // the focus, the second part would end up in the text.
  await userEvent.type(subject, ': your ');
  agent.dispatch(emailActions.setEmailEditorInsertedContent({ entityId: '1', content: '<p>Thank you</p>' }));
  await expect.poll(() => text.textContent).toContain('Thank you');
  await userEvent.keyboard('refund');
  expect(subject).toHaveProperty('value', 'Re: Invoice: your refund');
});

test('the agent writes on behind a chosen template, also one that is there at once', async () => {
  await startReading();
  await press('Reply');
  const text = await find('textbox', 'Email text');
  // The second round inserts a template that has been used before. Counting its words shows that
  // each round adds exactly one copy, and the focus must be back in the text both times.
  for (const count of [1, 2]) {
    await press('Insert template');
    await press('Credit note', 'option');
    await expect.poll(() => text.textContent?.match(/credit note/g)).toHaveLength(count);
    await expect.poll(() => document.activeElement).toBe(text);
  }
});

test('Send during the check of the addresses holds when the agent looks at the original meanwhile', async () => {
  const agent = await startReading();
  await press('Reply');
  agent.dispatch(emailActions.setValidationInProgress());
  await press('Send');
  await press('Emails', 'tab');
  // Leaving the reply screen unmounts it, so the waiting Send can't depend on that component: the
  // reply still has to reach the outbox.
  await expect.poll(held).toMatchObject({ outbox: [{ kind: 'reply' }] });
});

test('a signature stands below the template’s list, and a forwarded file is listed whatever its size', async () => {
  const agent = await startReading();
  await press('Forward');
  await press('Insert template');
  await press('Credit note', 'option');
  await press('Add signature');
  await press('Standard signature', 'option');
  // The signature's paragraph must directly follow the end of the list. Inside the last item, or
  // with an empty paragraph between them, the pattern wouldn't match.
  await agent
    .expect(selectForwardEmail)
    .toMatchObject({ htmlBody: expect.stringMatching(/<\/ol><p[^>]*>Kind regards/) });

  // A file of just over 25 million bytes, set directly in the store as already uploaded, so that
  // no upload takes part.
  const film = { listItemId: '1', fileInfo: { name: 'film', fullFileName: 'film.mov', size: 25_000_001 } };
  const uploadInfo = { type: AttachmentUploadState.Uploaded };
  agent.dispatch(
    emailActions.setEmailForward({ ...agent.select(selectForwardEmail), attachments: [{ ...film, uploadInfo }] }),
  );
  await find('button', 'Delete attachment film.mov');
});

test('a double click can’t answer the question that it raises', async () => {
  // Turns on the rule that clicks following too hastily are ignored, which this test is about.
  ignoreHastyAnswers();
  await startReading();
  await press('Reply');
  await find('textbox', 'Email text');
  await press('Emails', 'tab');
  await userEvent.dblClick(await find('button', 'Close and go available'));
  const discard = await find('button', 'Discard and continue');
  // A detail of 2 marks the second click of a double click. It must change nothing, so the draft
  // is still there; the same button pressed with a detail of 1 discards it and the e-mail is
  // archived.
  fireEvent.click(discard, { detail: 2 });
  expect((await held()).drafts).toHaveLength(1);
  fireEvent.click(discard, { detail: 1 });
  await expect.poll(async () => (await held()).mails.at(-1)?.state).toBe('archived');
});

test('what was typed just before leaving a reply stays in it, and finishing asks before dropping it', async () => {
  const agent = await startReading();
  await press('Reply');
  await expect.poll(() => document.activeElement).toBe(await find('textbox', 'Email text'));
  await userEvent.type(await find('textbox', 'Subject'), ' 4821');
  // Leaves right after the last key, with no pause in which the subject might be saved on its own.
  // The full subject must be in the store all the same.
  await press('Emails', 'tab');
  await agent.expect(selectReplyEmail).toMatchObject({ subject: 'Re: Invoice 4821' });

  await press('Close and go available');
  await find('alertdialog', 'Reply will be discarded');
  // Escape answers the question with no: the draft survives, and finishing asks again the next
  // time.
  await userEvent.keyboard('{Escape}');
  expect((await held()).drafts).toHaveLength(1);
  await press('Close and go available');
  await press('Discard and continue');
  await expect.poll(async () => (await held()).mails.at(-1)?.state).toBe('archived');
});

test('the suspend dialog works by keyboard, and comes back with its date after a failure', async () => {
  await startReading();
  await press('Suspend');
  await expect.poll(() => document.activeElement).toBe(await find('combobox', 'Due date'));
  // Opens from the focused field and waits until the chosen day has the focus, which arrives
  // through a timer after the popup has rendered.
  async function openCalendar() {
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => document.activeElement?.className).toContain('react-calendar__tile--active');
  }
  await openCalendar();
  // Escape closes the calendar alone. The dialog around it stays, as its due date field has the
  // focus again.
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => document.activeElement).toBe(await find('combobox', 'Due date'));
  await openCalendar();
  const tomorrow = document.activeElement;
  await userEvent.keyboard('{ArrowDown}');
  // Focus must have moved to another button. Checking for a difference alone would also pass while
  // the focus rests on the body between two renders.
  await expect.poll(() => document.activeElement !== tomorrow && document.activeElement?.tagName).toBe('BUTTON');
  await userEvent.keyboard('{Enter}');

  // The service fails during the first attempt, so the button found next belongs to the dialog
  // that opened again by itself. The outage is over before the second attempt.
  await stage.service.control('outage', { area: 'email-actions', kind: '500' });
  await press('Suspend and go available');
  const again = await find('button', 'Suspend and go available');
  await stage.service.control('outage', { kind: 'off' });
  await userEvent.click(again);
  // Tomorrow is one day ahead and ArrowDown adds seven, which makes eight days from today. The
  // second attempt chose no date, so this also proves that the first choice was kept.
  const dueAt = addToDate(startOfToday(), { days: 8 }).toISOString();
  await expect.poll(async () => (await held()).mails.at(-1)).toMatchObject({ state: 'suspended', dueAt });
  await find('radio', 'Assigned emails, 4 emails');
});

test('an overdue e-mail is marked, resumed from the list and sent to a queue', async () => {
  const agent = await startIdle();
  await press(/^Assigned emails/, 'radio');
  const resume = await find('button', /^Resume Replacement headset/);
  // Comparing the rows as a list checks two things: a single e-mail is marked as overdue, and it
  // is the one with this resume button.
  expect(screen.getAllByText(/due date passed$/).map((text) => text.closest('tr'))).toEqual([resume.closest('tr')]);
  await userEvent.click(resume);

  await press('Send to queue');
  // Nothing can be sent before a queue is chosen. The list focuses its first option on opening, so
  // Enter alone selects that queue and enables the button.
  expect(await find('button', 'Send and go available')).toHaveProperty('disabled', true);
  await userEvent.keyboard('{Enter}');
  await press('Send and go available');
  // No priority was chosen here, so Priority5 is the one that the screen starts with.
  await expect.poll(async () => (await held()).mails.at(-1)).toMatchObject({ state: 'waiting', priority: 'Priority5' });
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
});

test('a double click resumes a suspended e-mail once', async () => {
  const agent = await startIdle();
  await press(/^Assigned emails/, 'radio');
  const resume = await find('button', /^Resume Replacement headset/);
  // The second click comes before the screen changes.
  agent.host.navigate.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 100)));
  await userEvent.dblClick(resume);
  // Waits until the e-mail is there and the operation has ended before counting, so the center's
  // list holds the finished resume: one request for two clicks.
  await agent.expect(selectMailId).not.toBeNull();
  await agent.expect(selectIsEmailBusy).toBe(false);
  expect((await stage.center()).requests.filter((request) => request.endsWith('/resume'))).toHaveLength(1);
});
