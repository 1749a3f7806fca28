/*
 * Runs the e-mail workers as a whole: a started agent gets actions, and the tests compare its
 * state with what the simulated contact center holds. Helpers build on each other, from an
 * available agent to one with an e-mail and then one with a reply begun. Failures come from
 * outages set at the service or from single requests answered in its place. Most steps wait for
 * the agent to be idle, since the workers go on after a dispatch has returned.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import type { BackendEmailDraft } from '#shared/contact-center/email';
import { sampleFile } from '../../../../../service/contact-center/email/samples';
import type { ControlValues } from '../../../../../service/controls/controls';
import { emailService } from '../../../backend';
import {
  AgentStatus,
  AgentStatusPresets,
  type AttachmentListItem,
  AttachmentUploadState,
  EmailPriority,
} from '../../../model';
import {
  emailActions as actions,
  agentStatusActions,
  availablePayload,
  CLASSIFICATION_NOT_SAVED,
  classificationActions,
  errorActions,
  type Operation,
  type RootState,
  selectActiveEmail,
  selectActiveTab,
  selectAllowSendToQueues,
  selectClassification,
  selectCurrentStatusName,
  selectDraftValidation,
  selectEmailEditor,
  selectError,
  selectForwardEmail,
  selectIsDraftUnsettled,
  selectIsEmailAnswered,
  selectIsEmailBusy,
  selectIsEmailEnabled,
  selectMailId,
  selectNewEmail,
  selectReplyEmail,
  selectSendToQueue,
  selectSuspendedEmails,
  selectToast,
} from '../../../state';
import { answerInstead } from '../../../testing/answer-instead';
import { ringAgent } from '../../../testing/calls';
import { shortenPatience } from '../../../testing/patience';
import { sentTwice } from '../../../testing/sent-twice';
import { startAgent, useContactCenter } from '../../../testing/start-agent';
import { clearSession } from '../../session';
import { forgetInterruptedDrafts } from './interrupted-drafts';

/**
 * Shared by every test here; the service behind it is both controlled and inspected through this
 * one object.
 */
const stage = useContactCenter();
/**
 * Asks the center anew at each call, so a result taken earlier does not follow later changes.
 */
const held = async () => (await stage.center()).email;
/**
 * An outage is set for 60 seconds, which outlasts the waits in these tests; the kind "off" ends it
 * sooner.
 */
const outage = (area: ControlValues<'outage'>['area'], kind: ControlValues<'outage'>['kind']) =>
  stage.service.control('outage', { area, kind, seconds: 60 });

/**
 * Fails as fetch does when the connection breaks: it rejects with a TypeError and there is no
 * response to look at.
 */
const cutOff = () => Promise.reject(new TypeError('Failed to fetch'));

/**
 * Requests are matched as the method, a space and the address, so the ^GET keeps the saving of
 * notes out of this pattern.
 */
const savedNotes = /^GET .*\/disposition\/mail\//;

const sendFailed = 'Email not sent. Try again later.';

/**
 * The agent goes available only after the e-mail feature is on. The settings are loaded in the
 * background, and an e-mail queued before that could find the feature still off.
 */
async function availableAgent() {
  const agent = await startAgent(stage, { features: ['emailTemplates'] });
  await agent.expect(selectIsEmailEnabled).toBe(true);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  const idle = () => agent.expect(selectIsEmailBusy).toBe(false);
  // Waits for the workers to finish as well as dispatching. Tests that need to act while something
  // is under way call dispatch directly instead.
  const run = (action: { type: string }) => {
    agent.dispatch(action);
    return idle();
  };
  return { ...agent, idle, run, toast: () => agent.select(selectToast)?.text };
}

/**
 * Queues a letter and waits until it is the agent's active e-mail and the work of opening it is
 * over. The letter's fields replace the defaults, so the subject is "Invoice" unless a test gives
 * another.
 */
async function withEmail(letter: ControlValues<'queue-email'> = {}) {
  const agent = await availableAgent();
  const { id: entityId = '' } = await stage.service.control('queue-email', { subject: 'Invoice', ...letter });
  await agent.expect(selectActiveEmail).toMatchObject({ mailId: entityId });
  await agent.idle();
  const start = { isActive: true, entityId };
  // Looks the e-mail up at the service, not in the agent's state, so that a test can tell what was
  // really done from what the agent believes.
  return { ...agent, start, mail: async () => (await held()).mails.find(({ id }) => id === entityId) };
}

/**
 * Goes one step further than an open e-mail: the reply's draft has been started and the agent is
 * idle again when this returns.
 */
async function withReply(letter?: ControlValues<'queue-email'>) {
  const agent = await withEmail(letter);
  await agent.run(actions.setEmailReplying(agent.start));
  return {
    ...agent,
    send: () => agent.run(actions.setEmailReplySending(agent.start)),
    // Waits for the draft's changes to be dealt with, which is needed before a session is ended or
    // a replaced answer is taken away.
    settled: () => agent.expect(selectIsDraftUnsettled).toBe(false),
    // Returns the polling expectation itself, so the caller adds the matcher and awaits it. The
    // states are compared in the order of the list.
    uploads: () =>
      agent.expect((state) => selectReplyEmail(state).attachments.map(({ uploadInfo }) => uploadInfo.type)),
  };
}

/**
 * The stated size is independent of the content, which is always the 5 bytes of "hello". A file
 * over the limit can so be had without filling memory.
 */
function chosenFile(name: string, size = 5): AttachmentListItem {
  return {
    listItemId: crypto.randomUUID(),
    fileInfo: { name, fullFileName: name, size, mimeType: 'text/plain' },
    originalFile: new File(['hello'], name),
    uploadInfo: { type: AttachmentUploadState.Unknown, loadedPercent: 0 },
  };
}

// The outage has to begin before the agent starts, so that the first read fails. Waiting for the
// logged error proves that it did; the retry after the outage must then bring both the switch for
// e-mail and the right to send to queues.
test('the settings that could not be read at sign-in are read again', async () => {
  await outage('email-queries', '500');
  const agent = await startAgent(stage);
  await expect.poll(() => agent.logged('error')).toContain('Getting agent email settings is failed');
  await outage('email-queries', 'off');
  await agent.expect(selectIsEmailEnabled).toBe(true);
  await agent.expect(selectAllowSendToQueues).toBe(true);
});

describe('an assigned e-mail', () => {
  // Checks the same assignment from four sides: the open tab, the e-mail's state at the service,
  // the status in the session, and the host's notification, which must come exactly once.
  test('is confirmed, shown and announced, and keeps the agent busy', async () => {
    const agent = await withEmail({ from: 'Maya <maya@a.example>' });
    expect(agent.select(selectActiveTab)).toBe('email-view');
    expect(await agent.mail()).toMatchObject({ state: 'active' });
    await expect.poll(agent.session).toMatchObject({ state: { status: AgentStatus.BusyOnEmail } });
    expect(agent.host.showEmailNotification).toHaveBeenCalledExactlyOnceWith({
      emailId: agent.start.entityId,
      emailAddress: 'Maya <maya@a.example>',
      subject: 'Invoice',
      queueName: 'Support e-mail',
    });
  });

  // Only reading is broken, so the e-mail can still be given back through the actions. It must
  // return to waiting with Priority5, and the agent must end on the monitoring tab, available
  // again.
  test.each(['down', '500', 'nonsense'] as const)('goes back to its queue when it can’t be read (%s)', async (kind) => {
    const agent = await availableAgent();
    await outage('email-queries', kind);
    await stage.service.control('queue-email');
    await expect
      .poll(async () => (await held()).mails.at(-1))
      .toMatchObject({ state: 'waiting', priority: 'Priority5' });
    await agent.idle();
    expect(agent.toast()).toBe('Something went wrong. Try again later.');
    expect(agent.select(selectActiveTab)).toBe('monitoring');
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.Available);
  });

  test('whose connection breaks goes back until the service has answered', async () => {
    const agent = await availableAgent();
    const stop = answerInstead(/\/(complete|releaseToQueue)$/, async (request, send) => {
      // Completing reaches the service but loses its answer, and giving back does not get there at
      // all. The service therefore goes on holding the e-mail as active until these answers are
      // stopped.
      if (request.endsWith('/complete')) await send();
      return cutOff();
    });
    const { id } = await stage.service.control('queue-email');
    await expect.poll(() => agent.logged('error')).toContain('Send email to queue is failed');
    expect((await held()).mails.find((mail) => mail.id === id)).toMatchObject({ state: 'active' });
    stop();
    // With the connection whole again, a further try must get the e-mail back to its queue without
    // anything being dispatched for it.
    await ringAgent(stage, agent);
    expect((await held()).mails.find((mail) => mail.id === id)).toMatchObject({ state: 'waiting' });
  });

  test('that comes again while it is given back stays', async () => {
    const agent = await availableAgent();
    const givenBack: string[] = [];
    answerInstead(/\/(complete|releaseToQueue)$/, (request, send) => {
      // Nothing passes until a first attempt to give the e-mail back has been cut off. From then
      // on completing succeeds, so the repeated assignment can be confirmed while giving back
      // still fails.
      if (request.endsWith('/complete') && givenBack.length > 0) return send();
      if (!request.endsWith('/complete')) givenBack.push(request);
      return cutOff();
    });
    const { id = '' } = await stage.service.control('queue-email');
    await expect.poll(() => givenBack).toHaveLength(1);
    await agent.idle();
    // Plays the recorded assignments again, as if the service had assigned the same e-mail once
    // more. The filter makes a new array, so the assignments dispatched here do not lengthen the
    // loop.
    for (const assignment of agent.actions.filter(actions.setAssignedEmailInfo.match)) agent.dispatch(assignment);
    await agent.expect(selectActiveEmail).toMatchObject({ mailId: id });
    const before = givenBack.length;
    // This second e-mail serves as a clock for the first one's retries, so the test need not sleep
    // for a fixed time.
    agent.dispatch(actions.returnEmail({ mailId: 'later', queueId: 1, priority: EmailPriority.Priority5 }));
    // Its second try comes after the next for the first would have.
    await expect.poll(() => givenBack.filter((request) => request.includes('later'))).toHaveLength(2);
    // The two further requests are those for "later". One more would mean that the first e-mail is
    // still being given back although the agent has it open.
    expect(givenBack).toHaveLength(before + 2);
  });

  // A refusal with a readable body is final and takes one request, while an unreadable 502 is
  // worth repeating and takes four. The last column is that number for the later opening.
  test.each([
    ['are refused', () => Response.json({ data: {} }, { status: 404 }), 1],
    ['can’t be read', () => new Response('<html>', { status: 502 }), 4],
  ])('opens at once although its earlier notes %s, and later only after further tries', async (_how, answer, tries) => {
    const answered = vi.fn(answer);
    answerInstead(savedNotes, answered);
    const agent = await withEmail();
    // At the first opening even the unreadable answer is asked for just once, so a new e-mail is
    // not held up by its notes.
    expect(answered).toHaveBeenCalledTimes(1);
    const dueDate = new Date(Date.now() + 86_400_000).toISOString();
    await agent.run(actions.setEmailSuspending({ ...agent.start, dueDate, status: AgentStatusPresets.NOT_READY }));
    await agent.run(actions.setEmailResuming(agent.start));
    // One request from the first opening plus those of the resumption: 1 + 1 = 2 when refused, 1 +
    // 4 = 5 when unreadable.
    expect(answered).toHaveBeenCalledTimes(1 + tries);
    expect(agent.select(selectClassification)).toMatchObject({ isEnabled: true, settingsForCurrentInteraction: {} });
  });

  test('has its attachment saved only when the storage gave it', async () => {
    // A download ends in a click on a link, so the mocked click records which links were used and
    // nothing is really saved.
    const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
    const address = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:file');
    // Both spies sit on objects shared with other tests and have to be restored even if an
    // expectation fails.
    onTestFinished(() => [click, address].forEach((spy) => void spy.mockRestore()));
    const agent = await withEmail({ attachments: 1, nameless: 1 });
    for (const kind of ['500', 'off'] as const) {
      await outage('email-storage', kind);
      for (const file of agent.select(selectActiveEmail).attachments) agent.dispatch(actions.downloadAttachment(file));
      // Waits until no download is left, so that ending the outage cannot help the files of the
      // failed round.
      await agent.expect(({ email }) => email.attachmentsDownloading).toEqual([]);
    }
    expect(agent.toast()).toBe('Something went wrong. Try again later.');
    // Both files are tried in both rounds, yet two clicks are expected, as arrays must match in
    // length. Those of the failing round must have saved nothing; the file without a name is saved
    // as "attachment".
    expect(click.mock.contexts).toMatchObject([{ download: 'seats.csv' }, { download: 'attachment' }]);
    expect(address).toHaveBeenLastCalledWith(expect.objectContaining({ type: 'message/rfc822' }));
  });
});

describe('a draft', () => {
  test('is sent only after its last change, with its file and the quoted original', async () => {
    const agent = await withReply({ body: '<p>Why twelve?</p>' });
    agent.dispatch(actions.addAttachmentsReply([chosenFile('note.txt')]));
    await agent.uploads().toEqual(['uploaded']);
    const quote = agent.select(selectReplyEmail).htmlBody;
    // The three changes follow each other without a wait, and so does the send. It has to hold
    // back until the last one is saved, or "T" or "Te" would go out.
    for (const text of ['T', 'Te', 'Ten']) agent.dispatch(actions.updateEmailReply({ htmlBody: text + quote }));
    await agent.send();

    // The s flag lets the dot cross line breaks between the new text and the quoted original. The
    // 5 stored bytes show that the file's content arrived and not just its name.
    expect((await held()).outbox).toMatchObject([
      {
        subject: 'Re: Invoice',
        htmlBody: expect.stringMatching(/^Ten<.*Why twelve/s),
        attachments: [{ name: 'note.txt', storedBytes: 5 }],
      },
    ]);
    expect([agent.toast(), agent.select(selectActiveTab)]).toEqual(['Email sent', 'email-view']);
  });

  // The subject is changed once, during the outage, and is never set again. It can reach the
  // outbox only if the failed change is kept and sent later, while the body "old" must give way to
  // "new".
  test('loses no change to an outage, and the newest value wins', async () => {
    const agent = await withReply();
    await outage('email-actions', '500');
    agent.dispatch(actions.updateEmailReply({ htmlBody: 'old' }));
    agent.dispatch(actions.updateEmailReply({ subject: 'Queued behind a failure' }));
    await agent.send();
    expect(agent.toast()).toBe('Email not sent. Try again later.');

    await outage('email-actions', 'off');
    agent.dispatch(actions.updateEmailReply({ htmlBody: 'new' }));
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ subject: 'Queued behind a failure', htmlBody: 'new' }]);
  });

  // One valid and one invalid address are given, so the verdict must name the right one, "nobody".
  // The draft has to survive at the service with nothing in the outbox, so the agent can correct
  // it.
  test('that the service refuses stays, with the reason', async () => {
    const agent = await withReply();
    agent.dispatch(actions.updateEmailReply({ carbonCopy: [{ address: 'ok@a.example' }, { address: 'nobody' }] }));
    await agent.send();
    const { draftId } = agent.select(selectReplyEmail);
    expect(agent.toast()).toBe('nobody is not a valid e-mail address.');
    await agent
      .expect((state) => selectDraftValidation(state, draftId)?.carbonCopy)
      .toMatchObject({ common: { invalid: true }, address: { entityId: 'nobody' } });
    expect(await held()).toMatchObject({ outbox: [], drafts: [{ id: draftId }] });
  });

  // The toasts are those of successive presses of send. With "lost" the service does the work and
  // its answer disappears; if it can be asked afterwards, one press is enough, otherwise a second
  // one has to find out.
  test.each([
    ['is known to have gone out', 'lost', 'off', ['Email sent']],
    ['goes out once, also if the service can’t be asked at first', 'lost', 'down', [sendFailed, 'Email sent']],
    ['goes out once, also if the service was only late', 'slow', 'off', [sendFailed, 'Email sent']],
  ] as const)('whose send got no answer %s', async (_name, actionOutage, queryOutage, toasts) => {
    const agent = await withReply();
    await outage('email-actions', actionOutage);
    await outage('email-queries', queryOutage);
    // A late answer counts as none only after the agent has stopped waiting, so that wait is cut
    // short here.
    if (actionOutage === 'slow') shortenPatience();
    for (const toast of toasts) {
      agent.dispatch(actions.setEmailReplySending(agent.start));
      await expect.poll(agent.toast, { timeout: 8000 }).toBe(toast);
      await agent.idle();
      // Both outages end after the first press, so the second one meets a working service. It must
      // not send the draft again, which the single entry in the outbox proves.
      await outage('email-queries', 'off');
      await outage('email-actions', 'off');
    }
    expect((await held()).outbox).toHaveLength(1);
    expect(agent.select(selectActiveTab)).toBe('email-view');
  });

  test('whose send was repeated after a silence is known to have gone out', async () => {
    const agent = await withReply();
    // The service gets the same send twice with a silence of 10 seconds between. The one-element
    // array demands that a single e-mail is in the outbox, and the agent must be told that it was
    // sent.
    const repeated = sentTwice(10_000);
    answerInstead(/reply$/, (_request, send) => repeated(send));
    await agent.send();
    expect([agent.toast(), (await held()).outbox]).toEqual(['Email sent', [expect.anything()]]);
  });

  // The first send goes out, but its answer is lost and the service cannot be asked, so the agent
  // believes it failed and goes on editing. The edits cannot change what has left and must not
  // vanish either.
  test('that had gone out before its last changes keeps them in a new one', async () => {
    const agent = await withReply();
    agent.dispatch(actions.addAttachmentsReply([chosenFile('notes.txt')]));
    await agent.uploads().toEqual([AttachmentUploadState.Uploaded]);
    await outage('email-actions', 'lost');
    await outage('email-queries', 'down');
    agent.dispatch(actions.setEmailReplySending(agent.start));
    await expect.poll(agent.toast, { timeout: 8000 }).toBe(sendFailed);
    agent.dispatch(actions.updateEmailReply({ htmlBody: '<p>Corrected</p>' }));
    agent.dispatch(actions.addAttachmentsReply([chosenFile('late.txt')]));
    // The first file was uploaded before the outage. The second is added during it and fails, so
    // the new draft has to carry over a finished upload and a failed one.
    await agent.uploads().toEqual([AttachmentUploadState.Uploaded, AttachmentUploadState.Failed]);
    for (const area of ['email-actions', 'email-queries'] as const) await outage(area, 'off');
    await agent.send();
    // This press sends nothing. It finds the first e-mail gone out and moves the changes to a new
    // draft, where both files get uploaded; the press after it sends that draft.
    expect(agent.toast()).toMatch('They are in this new draft.');
    await agent.uploads().toEqual([AttachmentUploadState.Uploaded, AttachmentUploadState.Uploaded]);
    await agent.send();
    expect(agent.toast()).toBe('Email sent');
    const [first, second] = (await held()).outbox;
    // The first e-mail must be as it was before the correction, and the second must go to the same
    // people with the same subject, the corrected body and both files.
    expect(first?.htmlBody).not.toContain('Corrected');
    expect(second).toMatchObject({ subject: first?.subject, to: first?.to, htmlBody: '<p>Corrected</p>' });
    expect(second?.attachments).toHaveLength(2);
  });

  test('that was being written when the session expired is taken up in the next', async () => {
    const expired = await withReply();
    expired.dispatch(actions.updateEmailReply({ htmlBody: '<p>Half written</p>' }));
    const { draftId } = expired.select(selectReplyEmail);
    expired.dispatch(actions.setEmailEditorCaret({ draftId, position: 5 }));
    // The text must have been saved before the session ends, or there would be nothing for the
    // next session to take up.
    await expired.settled();
    await stage.service.control('end-session', { how: 'expired' });
    // The agent learns of the expiry through a request, and this change of status makes one.
    expired.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await expect.poll(() => expired.host.leave).toHaveBeenCalled();

    const agent = await availableAgent();
    await agent.expect(selectMailId).toBe(expired.start.entityId);
    await agent.idle();
    // The first round finds the half-written text and discards it. The second starts a reply to
    // the same e-mail again and must not find it, so a discarded draft is not taken up twice.
    for (const htmlBody of ['<p>Half written</p>', expect.not.stringContaining('Half written')]) {
      agent.dispatch(actions.setEmailReplying(expired.start));
      await agent.expect(selectReplyEmail).toMatchObject({ htmlBody });
      await agent.idle();
      expect(agent.select(selectEmailEditor).caret?.position).toBe(5);
      agent.dispatch(actions.setEmailReplyDiscarding(expired.start));
      await agent.idle();
    }
  });

  // The second column overwrites what the service tells about each attachment, and the third holds
  // the positions of the original files expected in the sent e-mail. Without usable sizes,
  // position 0 comes back as well as position 2.
  test.each([
    ['without the files that were removed', {}, [2]],
    // One too many can be seen. A guess could leave out the wrong one.
    ['without those whose name is gone, if no sizes are told', { size: null }, [0, 2]],
    ['without those whose name is gone, if the others share a size too', { size: 5 }, [0, 2]],
  ])('goes on in the next session with the agent’s own file, %s', async (_which, told, kept) => {
    // Lets the service answer and changes only the attachments' fields, so the drafts stay real
    // except for the sizes under test.
    answerInstead(/EmailDraft/, async (_request, send) => {
      const draft: BackendEmailDraft = await (await send()).json();
      return Response.json({ ...draft, attachments: draft.attachments.map((file) => ({ ...file, ...told })) });
    });
    const lastUpload = (state: RootState) => selectForwardEmail(state).attachments.at(-1)?.uploadInfo.type;
    const expired = await withEmail({ attachments: 4 });
    await expired.run(actions.setEmailForwarding(expired.start));
    // toSpliced returns a copy without position 2, so the loop removes the files at 0, 1 and 3 and
    // leaves the one at 2.
    for (const item of expired.select(selectForwardEmail).attachments.toSpliced(2, 1))
      expired.dispatch(actions.removeAttachmentForward(item));
    // The agent's own file has the same name as one of the e-mail's files, so the name alone
    // cannot tell the two apart. Its 5 bytes differ from the original's size unless the table says
    // otherwise.
    expired.dispatch(actions.addAttachmentsForward([chosenFile('order confirmation.txt')]));
    await expired.expect(lastUpload).toBe('uploaded');
    await stage.service.control('end-session', { how: 'expired' });
    expired.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await expect.poll(() => expired.host.leave).toHaveBeenCalled();

    const agent = await availableAgent();
    await agent.expect(selectMailId).toBe(expired.start.entityId);
    await agent.run(actions.setEmailForwarding(expired.start));
    await agent.expect(lastUpload).toBe('uploaded');
    agent.dispatch(actions.updateEmailForward({ to: [{ address: 'jonas@halden.example' }] }));
    await agent.run(actions.setEmailForwardSending(expired.start));
    // The originals expected here share the name "seats.csv", so the stored size is what shows
    // which of them was sent.
    const originals = kept.map((index) => ({ name: 'seats.csv', storedBytes: sampleFile(index).size }));
    const own = { name: 'order confirmation.txt', storedBytes: 5 };
    expect((await held()).outbox).toMatchObject([{ attachments: [...originals, own] }]);
  });

  // In both cases the agent leaves a reply that has gone out but was shown as failed. Leaving it
  // must bring that to light, or the customer could get a second answer.
  test.each([
    ['is discarded', actions.setEmailReplyDiscarding],
    ['gives way to a forward', actions.setEmailForwarding],
  ])('that had gone out unnoticed and %s is told as sent', async (_name, leave) => {
    const agent = await withReply();
    await outage('email-actions', 'lost');
    await outage('email-queries', 'down');
    agent.dispatch(actions.setEmailReplySending(agent.start));
    await expect.poll(agent.toast, { timeout: 8000 }).toBe(sendFailed);
    await agent.idle();
    for (const area of ['email-actions', 'email-queries'] as const) await outage(area, 'off');
    // What isn't there can count as deleted.
    answerInstead(/^DELETE /, () => new Response(null, { status: 204 }));
    // The replaced deletion succeeds whatever has become of the draft, so its success proves
    // nothing. The worker must find out in another way that the reply was sent.
    agent.dispatch(leave(agent.start));
    await expect.poll(agent.toast).toBe('Email sent');
    expect(agent.select(selectIsEmailAnswered)).toBe(true);
  });

  test('is left to nobody once the user has signed out, however late the expired session ends', async () => {
    const expired = await withReply();
    expired.dispatch(actions.updateEmailReply({ htmlBody: '<p>Half written</p>' }));
    await expired.settled();
    // Puts the sign-out at the moment when the expired session makes the host leave. Drafts stored
    // after this point would still reach the next user, which the rest of the test rules out.
    expired.host.leave.mockImplementation(() => {
      void clearSession();
      forgetInterruptedDrafts();
    });
    await stage.service.control('end-session', { how: 'expired' });
    expired.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await expect.poll(() => expired.host.leave).toHaveBeenCalled();

    const next = await availableAgent();
    await next.expect(selectMailId).toBe(expired.start.entityId);
    await next.idle();
    next.dispatch(actions.setEmailReplying(expired.start));
    // Waits for the new draft's id first. Before that the body lacks the old text anyway, and the
    // check below would prove nothing.
    await next.expect((state) => selectReplyEmail(state).draftId).toBeTruthy();
    await next.idle();
    expect(next.select(selectReplyEmail).htmlBody).not.toContain('Half written');
  });

  test('that the service doesn’t know is not taken for sent', async () => {
    const agent = await withReply();
    // Deletes the draft past the agent's own state. A draft missing at the service could look like
    // one that was sent, yet the toast must tell of a failure.
    await emailService.deleteEmailDraft(agent.select(selectReplyEmail).draftId);
    await agent.send();
    expect(agent.toast()).toBe(sendFailed);
  });

  // The corrected address cannot be saved during the outage, so the old verdict has to go without
  // an answer from the service.
  test('is no longer blamed for an address that was corrected during an outage', async () => {
    const agent = await withReply();
    const { draftId } = agent.select(selectReplyEmail);
    const verdicts = () => agent.expect((state) => selectDraftValidation(state, draftId)?.to);
    agent.dispatch(actions.updateEmailReply({ to: [{ address: 'nobody' }] }));
    await verdicts().toMatchObject({ common: { invalid: true }, address: { invalid: true } });
    await outage('email-actions', '500');
    agent.dispatch(actions.updateEmailReply({ to: [{ address: 'ok@a.example' }] }));
    await verdicts().toEqual({ common: { invalid: false }, address: { invalid: false } });
  });

  test('of a new e-mail that was interrupted is taken up again', async () => {
    const agent = await availableAgent();
    agent.dispatch(actions.setStartingNewEmail({ isActive: true }));
    await agent.idle();
    agent.dispatch(actions.updateEmailSend({ subject: 'Half done' }));
    // Going available while the new e-mail is open is the interruption. The next start must bring
    // back the same subject instead of an empty draft.
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    agent.dispatch(actions.setStartingNewEmail({ isActive: true }));
    await agent.idle();
    expect(agent.select(selectNewEmail).subject).toBe('Half done');
  });

  test('gets none of the late changes of the one before', async () => {
    const agent = await withReply();
    await outage('email-actions', 'slow');
    // With slow actions both changes are still under way when the forward replaces the reply. If
    // they were applied to the next reply, its subject would be "late" and not "Re: Invoice".
    for (const subject of ['first', 'late']) agent.dispatch(actions.updateEmailReply({ subject }));
    agent.dispatch(actions.setEmailForwarding(agent.start));
    await outage('email-actions', 'off');
    await agent.idle();
    await agent.run(actions.setEmailReplying(agent.start));
    await agent.send();
    // No draft may be left either: the first reply and the forward were dropped, and the second
    // reply was sent.
    await expect.poll(held).toMatchObject({ drafts: [], outbox: [{ kind: 'reply', subject: 'Re: Invoice' }] });
  });

  // Sends two kinds of e-mail in one session to compare their ends. The forward belongs to an
  // assigned e-mail, which must be released separately; the new one has none, so sending it makes
  // the agent available by itself.
  test('of a forward carries the original’s files; a new e-mail frees the agent once it is sent', async () => {
    const agent = await withEmail({ attachments: 2 });
    const to = [{ address: 'jonas@halden.example' }];
    await agent.run(actions.setEmailForwarding(agent.start));
    agent.dispatch(actions.updateEmailForward({ to }));
    await agent.run(actions.setEmailForwardSending(agent.start));
    await agent.run(actions.setEmailReleasing(agent.start));

    await agent.run(actions.setStartingNewEmail({ isActive: true }));
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyOnEmail);
    agent.dispatch(actions.updateEmailSend({ to, subject: 'Hello' }));
    await agent.run(actions.setSendingNewEmail({ isActive: true }));
    expect((await held()).outbox).toMatchObject([
      { kind: 'forward', to, attachments: [{ name: 'seats.csv' }, { name: 'order confirmation.txt' }] },
      { kind: 'new', to, subject: 'Hello' },
    ]);
    expect(agent.select(selectNewEmail).draftId).toBeUndefined();
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.Available);
  });

  test('takes a signature, which is fetched once', async () => {
    const agent = await withReply();
    const [{ id } = { id: '' }] = agent.select(selectEmailEditor).signatures;
    // The first round fetches the content. In the second the service cannot be asked, so the
    // content can come only from the store.
    for (const kind of ['off', 'down'] as const) {
      await outage('email-queries', kind);
      // Clears the content inserted before, or the second round would pass on what the first one
      // left.
      agent.dispatch(actions.setEmailEditorInsertedContent(undefined));
      agent.dispatch(actions.templateContentRequested(id));
      await agent.expect((state) => selectEmailEditor(state).insertedContent?.content).toContain('Sam Okafor');
    }
  });
});

test('a signature that comes when its draft is gone stays out of the next draft', async () => {
  const agent = await withReply();
  const [{ id } = { id: '' }] = agent.select(selectEmailEditor).signatures;
  await outage('email-queries', 'slow');
  // The request is still on its way when the draft is discarded. Its answer must be kept for later
  // use, as the wait for templateContent shows, but must not be inserted anywhere.
  agent.dispatch(actions.templateContentRequested(id));
  await agent.run(actions.setEmailReplyDiscarding(agent.start));
  await outage('email-queries', 'off');
  await agent.expect((state) => selectEmailEditor(state).templateContent[id]).toBeDefined();
  expect(agent.select(selectEmailEditor).insertedContent).toBeUndefined();
});

describe('a file', () => {
  test('that the storage or the service refuses has failed; one too large is taken off the list', async () => {
    const agent = await withReply();
    await outage('email-storage', '500');
    // Three ways to fail: the storage is down for the first file, the service refuses the second,
    // and the third is one byte above 25,000,000. The last leaves the list, so two failed files
    // remain.
    const files = [chosenFile('note.txt'), chosenFile('setup.exe'), chosenFile('film.mov', 25_000_001)];
    agent.dispatch(actions.addAttachmentsReply(files));
    await agent.uploads().toEqual(['failed', 'failed']);
    expect(agent.toast()).toBe('Each file must be smaller than 25 MB.');
    // Waits for the cleaning up after the failed uploads, so that the removals below come second.
    await agent.settled();

    // The failed upload was deleted at once, so this deletion meets a 404.
    for (const item of agent.select(selectReplyEmail).attachments) agent.dispatch(actions.removeAttachmentReply(item));
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ attachments: [] }]);
  });

  test('whose slot’s answer was lost is uploaded again, and sent once', async () => {
    const agent = await withReply();
    await outage('email-actions', 'lost');
    agent.dispatch(actions.addAttachmentsReply([chosenFile('note.txt')]));
    await agent.uploads().toEqual(['failed']);
    await outage('email-actions', 'off');
    // Adds the same list items again, which is how a failed upload is retried. The lost answer may
    // have left a slot at the service, and the outbox must still show the file once.
    agent.dispatch(actions.addAttachmentsReply(agent.select(selectReplyEmail).attachments));
    await agent.uploads().toEqual(['uploaded']);
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ attachments: [{ name: 'note.txt', storedBytes: 5 }] }]);
  });

  // Here no answer fails in the agent's eyes: the repeated request yields a second slot or the
  // same one, and in either case one attachment of 5 bytes may be sent.
  test('whose slot was asked for twice after a silence is sent once', async () => {
    const agent = await withReply();
    const repeated = sentTwice(10_000);
    answerInstead(/attachment$/, (_request, send) => repeated(send));
    agent.dispatch(actions.addAttachmentsReply([chosenFile('note.txt')]));
    await agent.uploads().toEqual(['uploaded']);
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ attachments: [{ name: 'note.txt', storedBytes: 5 }] }]);
  });

  test('removed before its slot arrives is not sent', async () => {
    const agent = await withReply();
    const file = chosenFile('private.txt');
    // Adding and removing follow without a wait, so the file is gone from the list before the
    // service has given it a slot. An answer that comes afterwards must not bring it back.
    agent.dispatch(actions.addAttachmentsReply([file]));
    agent.dispatch(actions.removeAttachmentReply(file));
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ attachments: [] }]);
  });

  // Neither answer proves that the file is gone. An empty 404 may come from something in front of
  // the service, so it must not count as already deleted.
  test.each([
    ['no answer', cutOff],
    ['a gateway’s 404', () => new Response(null, { status: 404 })],
  ])('whose deletion failed (%s) is deleted before the send', async (_name, answer) => {
    const agent = await withReply();
    agent.dispatch(actions.addAttachmentsReply([chosenFile('private.txt')]));
    await agent.uploads().toEqual(['uploaded']);
    const stop = answerInstead(/^DELETE /, answer);
    for (const item of agent.select(selectReplyEmail).attachments) agent.dispatch(actions.removeAttachmentReply(item));
    // The failed deletion does not keep the draft unsettled, so the agent can go on. The send then
    // has to repeat it first, or the removed file would go out.
    await agent.settled();
    stop();
    await agent.send();
    expect((await held()).outbox).toMatchObject([{ attachments: [] }]);
  });
});

describe('finishing', () => {
  // Shared by several tests. It sets the main subject alone, so further fields seen in the stored
  // classification were filled in by the program.
  const classify = classificationActions.updateCurrentDisposition({
    dispositionData: { mainSubject: 'Complaint' },
    isEditedByUser: true,
  });

  test.each([
    ['', () => {}],
    [
      ', though it can’t be read at first',
      () => {
        // Takes itself away during the first matching request, so one read fails and the next
        // reaches the service. It is set after the e-mail was opened and therefore hits the read
        // at the resumption.
        const stop = answerInstead(savedNotes, () => {
          stop();
          return new Response('<html>', { status: 502 });
        });
      },
    ],
    [', though it has not been saved yet', () => outage('classification', '500')],
  ])('a suspended e-mail comes back with its classification%s', async (_though, disturb) => {
    // The disturbance comes after opening and before the classification is edited, so it strikes
    // the saving or the later reading, as the case needs.
    const agent = await withEmail();
    await disturb();
    const dueDate = new Date(Date.now() + 86_400_000).toISOString();
    agent.dispatch(classify);
    await agent.run(actions.setEmailSuspending({ ...agent.start, dueDate, status: AgentStatusPresets.NOT_READY }));
    expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.NotSet);

    agent.dispatch(actions.suspendedEmailsRequested({ top: 2 }));
    // Two e-mails are asked for, but the count of 4 covers all that are suspended. The list is
    // ordered by due date, and the one just suspended comes second.
    await agent.expect(selectSuspendedEmails).toMatchObject({
      count: 4,
      emails: [
        {},
        { dueDateUtc: dueDate, incomingEmail: { subject: 'Invoice', lastQueue: { queueName: 'Support e-mail' } } },
      ],
    });
    await agent.run(actions.setEmailResuming(agent.start));
    expect(agent.select(selectActiveEmail).subject).toBe('Invoice');
    // The flag and its reason were not in the dispatched change; they must come back together with
    // the subject that brought them about.
    expect(agent.select(selectClassification).currentDisposition).toMatchObject({
      mainSubject: 'Complaint',
      flagToSupervisor: true,
      flagToSupervisorReason: '** Complaint',
    });
  });

  const dueDate = new Date(Date.now() + 86_400_000).toISOString();
  // The second column is the state that the e-mail must have at the service after the first press
  // already, although the agent is shown an error.
  test.each([
    ['a release', 'archived', actions.setEmailReleasing],
    ['a suspension', 'suspended', (start: Operation) => actions.setEmailSuspending({ ...start, dueDate })],
    ['a hand-over', 'waiting', actions.sendEmailToQueue],
  ] as const)('%s whose answer was lost is finished by the next try', async (_name, state, finish) => {
    const agent = await withEmail();
    // Done in each of the three cases to keep them alike, though only the hand-over uses the queue
    // selected next.
    await agent.run(actions.setEmailSendingToQueue(agent.start));
    agent.dispatch(actions.setSelectedEmailQueue(agent.select(selectSendToQueue).queues?.[0]));
    await outage('email-actions', 'lost');
    await agent.run(finish(agent.start));
    expect([agent.toast(), (await agent.mail())?.state]).toEqual(['Something went wrong. Try again later.', state]);

    await outage('email-actions', 'off');
    // The e-mail is no longer active at the service, so this press asks for something already
    // done. It has to end the work and free the agent instead of failing for good.
    await agent.run(finish(agent.start));
    await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
    expect([agent.select(selectMailId), (await agent.mail())?.state]).toEqual([null, state]);
  });

  // The two cases differ in the pause before the repeat. After 10 seconds the first request may
  // well have been carried out, so the refusal of the second is no proof against it; without a
  // pause it may be a plain refusal.
  test.each([
    ['after a silence ends at the next press', 10_000, null],
    ['at once stays, as it may only be refused', 0, expect.any(String)],
  ])('an e-mail that can still be read and whose release was sent twice %s', async (_name, afterMs, left) => {
    const agent = await withEmail();
    const email = agent.select(selectActiveEmail);
    const repeated = sentTwice(afterMs);
    // Reading keeps returning the e-mail as the agent has it, so the worker cannot conclude from a
    // failed read that the release took place.
    answerInstead(/EmailMessage|releaseToArchive$/, (request, send) =>
      request.startsWith('GET') ? Response.json(email) : repeated(send),
    );
    await agent.run(actions.setEmailReleasing(agent.start));
    expect([agent.toast(), agent.select(selectMailId)]).toEqual([
      'Something went wrong. Try again later.',
      agent.start.entityId,
    ]);
    // The first press looks the same in both cases. Only here do they part: the mail id becomes
    // null after the silence and stays a string otherwise.
    await agent.run(actions.setEmailReleasing(agent.start));
    expect(agent.select(selectMailId)).toEqual(left);
  });

  test('a resumed e-mail that can’t be read is suspended as before, once the service answers', async () => {
    const agent = await availableAgent();
    agent.dispatch(actions.suspendedEmailsRequested({ top: 1 }));
    await agent.expect(selectSuspendedEmails).toMatchObject({ emails: [{}] });
    const [{ mailId = '', dueDateUtc } = {}] = agent.select(selectSuspendedEmails).emails;
    const mail = async () => (await held()).mails.find(({ id }) => id === mailId);
    // The service resumes the e-mail without the agent hearing of it, and the attempt to suspend
    // it again is cut off. The e-mail would stay active with nobody working on it if that attempt
    // were not repeated.
    const stop = answerInstead(/\/(resume|suspend)$/, async (request, send) => {
      if (request.endsWith('/resume')) await send();
      return cutOff();
    });
    agent.dispatch(actions.setEmailResuming({ isActive: true, entityId: mailId }));
    await expect.poll(() => agent.logged('error')).toContain('Suspend email is failed');
    // Makes sure that the harm is done: the agent has given up resuming, but the service still
    // holds the e-mail as active.
    expect(await mail()).toMatchObject({ state: 'active' });
    // Trying again gets less far.
    await outage('proxy', '500');
    await agent.run(actions.setEmailResuming({ isActive: true, entityId: mailId }));
    await outage('proxy', 'off');
    stop();
    // Retries in the background must restore the due date from before, not just the suspension.
    // The longer timeout leaves room for the pauses between them.
    await expect.poll(mail, { timeout: 8000 }).toMatchObject({ state: 'suspended', dueAt: dueDateUtc });
    await ringAgent(stage, agent);
  });

  test('an e-mail that the service has given to somebody else can be left', async () => {
    const agent = await withEmail();
    const { QueueId } = agent.select(({ email }) => email.assignedEmailInfo);
    // Moves the e-mail away behind the agent's back, so the agent's state still shows it as its
    // own.
    await emailService.sendEmailToQueue(agent.start.entityId, QueueId, EmailPriority.Priority5);
    expect(await agent.mail()).toMatchObject({ state: 'waiting' });
    await agent.run(actions.setEmailReleasing(agent.start));
    await ringAgent(stage, agent);
    // The release must free the agent without touching the e-mail, which has to stay in the queue
    // and not be archived.
    expect(await agent.mail()).toMatchObject({ state: 'waiting' });
  });

  // The request gets an answer here, but not one that can be read as the service's. Sending and
  // releasing must both take that for a failure and keep the e-mail open.
  test('a web page in place of an answer is no success', async () => {
    const agent = await withReply();
    await outage('email-actions', 'nonsense');
    await agent.send();
    expect(agent.toast()).toBe(sendFailed);
    await agent.run(actions.setEmailReleasing(agent.start));
    expect([agent.toast(), agent.select(selectMailId)]).toEqual([
      'Something went wrong. Try again later.',
      agent.start.entityId,
    ]);
  });

  test('a refused suspension or hand-over keeps the e-mail, and says why', async () => {
    const agent = await withEmail();
    // A due date this far away breaks the service's limit of a year, and the queue chosen next
    // does not take e-mails. Both toasts must give the particular reason instead of the general
    // message.
    await agent.run(actions.setEmailSuspending({ ...agent.start, dueDate: '2999-01-01T00:00:00.000Z' }));
    expect(agent.toast()).toBe('An e-mail can be suspended for a year at most.');
    agent.dispatch(actions.setSelectedEmailQueue({ queueId: 1, queueName: 'Gone' }));
    await agent.run(actions.sendEmailToQueue(agent.start));
    expect(agent.toast()).toBe('That queue no longer takes e-mails.');
    // After both refusals the agent and the service must still agree that the e-mail is open and
    // active.
    expect([agent.select(selectActiveEmail).subject, (await agent.mail())?.state]).toEqual(['Invoice', 'active']);
  });

  test('a hand-over to a queue drops the draft and saves the classification', async () => {
    const agent = await withReply();
    agent.dispatch(classify);
    await agent.run(actions.setEmailSendingToQueue(agent.start));
    // Opening the choice of a queue already drops the reply, before a queue is selected or
    // anything is handed over.
    expect([agent.select(selectActiveTab), agent.select(selectReplyEmail).draftId]).toEqual([
      'email-send-to-queue',
      undefined,
    ]);
    // The priority is chosen apart from the queue, and the check below expects the chosen
    // Priority2 instead of the Priority5 used when an e-mail goes back by itself.
    agent.dispatch(actions.setSelectedEmailQueue(agent.select(selectSendToQueue).queues?.[0]));
    agent.dispatch(actions.setSelectedEmailPriority(EmailPriority.Priority2));
    await agent.run(actions.sendEmailToQueue(agent.start));
    expect(await agent.mail()).toMatchObject({ state: 'waiting', priority: 'Priority2' });
    expect((await stage.center()).classifications).toMatchObject([{ channel: 'email', id: agent.start.entityId }]);
  });

  // Saving the classification must not hold up the suspension or the release, so both succeed
  // during the outage while the failure is reported separately.
  test('a classification that was not saved is reported, and sent again unless a later one replaces it', async () => {
    const agent = await withEmail();
    const dueDate = new Date(Date.now() + 86_400_000).toISOString();
    agent.dispatch(classify);
    await outage('classification', '500');
    await agent.run(actions.setEmailSuspending({ ...agent.start, dueDate }));
    await agent.expect(selectError).toMatchObject({ show: true, message: CLASSIFICATION_NOT_SAVED });

    await agent.run(actions.setEmailResuming(agent.start));
    // Replaces the unsaved classification of the same e-mail. Sending both later could let the
    // older one overwrite the newer.
    agent.dispatch(
      classificationActions.updateCurrentDisposition({ dispositionData: { notes: 'Later' }, isEditedByUser: true }),
    );
    await agent.run(actions.setEmailReleasing(agent.start));
    expect(await agent.mail()).toMatchObject({ state: 'archived' });
    // The outage goes on, so only the one that gives way can have withdrawn its error.
    expect(agent.actions.some(errorActions.hideError.match)).toBe(true);
    await outage('classification', 'off');
    const classifications = async () => (await stage.center()).classifications;
    // Exactly one classification may arrive after the outage, the later one. It comes from a retry
    // in the background, hence the longer timeout.
    await expect.poll(classifications, { timeout: 8000 }).toMatchObject([{ disposition: { notes: 'Later' } }]);
  });
});
