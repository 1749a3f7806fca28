/*
 * Checks that a change the agent makes takes effect once although its answer gets lost, comes late
 * or is an error. Each arranging function brings an agent to the point of pressing and returns a
 * Change: how to press, whether the screen offers it again, and what the service holds. One test
 * body then runs every change against every failure, presses again where the screen allows it, and
 * compares what the service holds with the expected value, before and after a new call.
 */
import { expect, test } from 'vitest';
import type { ControlValues } from '../../../service/controls/controls';
import { AgentStatus, AgentStatusPresets, type AttachmentListItem, AttachmentUploadState } from '../model';
import {
  agentStatusActions,
  availablePayload,
  callStateActions,
  chatsActions,
  classificationActions,
  emailActions,
  type Operation,
  selectCallState,
  selectHasLiveCall,
  selectIsEmailBusy,
  selectIsEmailEnabled,
  selectMailId,
  selectReplyEmail,
  selectSendToQueue,
  toAgentStatusPayload,
} from '../state';
import { answerCall, expectWrapUp, ringAgent } from '../testing/calls';
import { shortenPatience } from '../testing/patience';
import { startAgent, type TestAgent, useContactCenter } from '../testing/start-agent';
import { startChatting } from '../testing/start-chatting';

const stage = useContactCenter();
const center = () => stage.center();

interface Change {
  agent: TestAgent;
  press(): void;
  /** Whether the screen still asks for it. */
  isOffered?(): boolean;
  /** What the service has of it. */
  held(): Promise<unknown>;
  /** Ends what the agent has in hand. */
  finish?(): void;
}

async function status(): Promise<Change> {
  const agent = await startAgent(stage);
  return {
    agent,
    press: () =>
      agent.dispatch(agentStatusActions.setAgentStatus(toAgentStatusPayload(AgentStatusPresets.BUSY_ON_BREAK))),
    held: async () => (await agent.session())?.postedStates.some((posted) => posted.status === AgentStatus.BusyOnBreak),
  };
}

/**
 * The notes of all stored classifications go into a set. Equal ones for this call count as one,
 * while one for another call would add false and fail the comparison.
 */
async function classification(): Promise<Change> {
  const agent = await startAgent(stage);
  const callId = await answerCall(stage, agent);
  await stage.service.control('hang-up');
  await expectWrapUp(agent);
  const closed = { callId, direction: 'inbound', dispositionData: { notes: 'Invoice' } } as const;
  return {
    agent,
    press: () => agent.dispatch(classificationActions.saveDispositionRequested(closed)),
    // A later one replaces the earlier.
    held: async () =>
      new Set((await center()).classifications.map(({ id, disposition }) => id === callId && disposition.notes)),
  };
}

async function endOfCall(): Promise<Change> {
  const agent = await startAgent(stage);
  const callId = await answerCall(stage, agent);
  return {
    agent,
    press: () => agent.dispatch(callStateActions.endCallRequested(callId)),
    // While the request to end the call is loading the button counts as not offered, so the test
    // won't press again before the first try has been given up.
    isOffered: () => agent.select(selectHasLiveCall) && !agent.select(selectCallState).firstCall.endCall.isLoading,
    held: async () => (await center()).calls.find(({ id }) => id === callId)?.stage,
  };
}

async function endOfChat(): Promise<Change> {
  const { agent, arrive } = await startChatting(stage);
  const chatId = await arrive();
  return {
    agent,
    press: () => agent.dispatch(chatsActions.agentEndsChat({ chatId })),
    held: async () => (await center()).chats[0]?.state,
  };
}

/**
 * Returns once the queued mail is the agent's and nothing is loading. If it were still busy,
 * isOffered would be false from the start.
 */
async function withEmail() {
  const agent = await startAgent(stage);
  await agent.expect(selectIsEmailEnabled).toBe(true);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  const { id: entityId = '' } = await stage.service.control('queue-email');
  await agent.expect(selectMailId).toBe(entityId);
  await agent.expect(selectIsEmailBusy).toBe(false);
  return { agent, start: { isActive: true, entityId } };
}

/**
 * Takes the action that finishes the mail and returns the arranging function for it. A queue is
 * chosen for each of them, so the same preparation serves closing, suspending and sending to a
 * queue.
 */
const finishedEmail = (finish: (start: Operation) => { type: string }) => async (): Promise<Change> => {
  const { agent, start } = await withEmail();
  agent.dispatch(emailActions.setEmailSendingToQueue(start));
  await agent.expect((state) => selectSendToQueue(state).queues).toBeDefined();
  agent.dispatch(emailActions.setSelectedEmailQueue(agent.select(selectSendToQueue).queues?.[0]));
  await agent.expect(selectIsEmailBusy).toBe(false);
  return {
    agent,
    press: () => agent.dispatch(finish(start)),
    isOffered: () => !!agent.select(selectMailId) && !agent.select(selectIsEmailBusy),
    held: async () => (await center()).email.mails.find(({ id }) => id === start.entityId)?.state,
  };
};

async function withReply() {
  const { agent, start } = await withEmail();
  agent.dispatch(emailActions.setEmailReplying(start));
  await agent.expect((state) => selectReplyEmail(state).draftId).toBeTruthy();
  await agent.expect(selectIsEmailBusy).toBe(false);
  const send = () => agent.dispatch(emailActions.setEmailReplySending(start));
  const isOpen = () => !!agent.select(selectReplyEmail).draftId && !agent.select(selectIsEmailBusy);
  // Sending the reply leaves the mail itself in hand, so the test has to release it before the
  // agent can go on.
  const finish = () => agent.dispatch(emailActions.setEmailReleasing(start));
  return { agent, send, isOpen, finish };
}

async function reply(): Promise<Change> {
  const { agent, send, isOpen, finish } = await withReply();
  return { agent, finish, press: send, isOffered: isOpen, held: async () => (await center()).email.outbox.length };
}

/**
 * Serves two rows, which differ in the area that fails. The reply is sent only after the upload,
 * so one change takes at least two presses: add the file, then send.
 */
async function file(): Promise<Change> {
  const { agent, send, isOpen, finish } = await withReply();
  const chosen: AttachmentListItem = {
    listItemId: crypto.randomUUID(),
    fileInfo: { name: 'note.txt', fullFileName: 'note.txt', size: 5, mimeType: 'text/plain' },
    originalFile: new File(['hello'], 'note.txt'),
    uploadInfo: { type: AttachmentUploadState.Unknown, loadedPercent: 0 },
  };
  const upload = () => agent.select(selectReplyEmail).attachments[0]?.uploadInfo.type;
  return {
    agent,
    finish,
    press() {
      // After a failed upload the item is taken from the state, so the same attachment is tried
      // again instead of a second one being added.
      if (upload() === 'uploaded') send();
      else agent.dispatch(emailActions.addAttachmentsReply([agent.select(selectReplyEmail).attachments[0] ?? chosen]));
    },
    // Both ends of an upload ask for a press: uploaded for sending, failed for another try. In
    // between there is nothing to press.
    isOffered: () => isOpen() && ['uploaded', 'failed'].includes(upload() ?? ''),
    held: async () =>
      (await center()).email.outbox.map(({ attachments }) => attachments.map(({ storedBytes }) => storedBytes)),
  };
}

/**
 * A day ahead, 86,400,000 milliseconds, so that the suspension lies in the future.
 */
const dueDate = new Date(Date.now() + 86_400_000).toISOString();

/**
 * Each row holds a name, the area of the service that fails, the arranging function and what the
 * service must hold in the end. [[5]] means one mail with one attachment of the five bytes of
 * "hello".
 */
const changes: [string, ControlValues<'outage'>['area'], () => Promise<Change>, unknown][] = [
  ['a status', 'proxy', status, true],
  ['a classification', 'proxy', classification, new Set(['Invoice'])],
  ['the end of a call', 'proxy', endOfCall, 'ended'],
  ['the end of a chat', 'proxy', endOfChat, 'ended'],
  ['an e-mail’s close', 'email-actions', finishedEmail(emailActions.setEmailReleasing), 'archived'],
  [
    'an e-mail’s suspension',
    'email-actions',
    finishedEmail((start) => emailActions.setEmailSuspending({ ...start, dueDate })),
    'suspended',
  ],
  ['an e-mail for a queue', 'email-actions', finishedEmail(emailActions.sendEmailToQueue), 'waiting'],
  ['a reply', 'email-actions', reply, 1],
  ['a file’s slot', 'email-actions', file, [[5]]],
  ['a file', 'email-storage', file, [[5]]],
];

const failures = { 'whose answer is lost': 'lost', 'that is held back': 'slow', 'that fails': '500' } as const;

// Ten changes and three failures make thirty tests.
test.each(
  changes.flatMap(([name, ...change]) =>
    Object.entries(failures).map(([failure, kind]) => [`${name} ${failure}`, kind, ...change] as const),
  ),
)('%s reaches the service once, and the agent goes on', async (_name, kind, area, arrange, expected) => {
  const { agent, press, isOffered, held, finish } = await arrange();
  // The outage starts only after the arranging, which needs a working service.
  await stage.service.control('outage', { area, kind, seconds: 60 });
  if (kind === 'slow') shortenPatience();
  press();
  // The presence, which this host doesn't follow, is an error of its own.
  const hasFailed = () => agent.logged('error').some((text) => !text.includes('mirrowPresence'));
  // A file may take as long as it needs.
  const isGivenUp = kind !== 'slow' || area !== 'email-storage';
  // A change without isOffered can show that it was given up only by a logged error.
  if (isGivenUp) await agent.expect(() => isOffered?.() || hasFailed()).toBe(true);
  await stage.service.control('outage', { kind: 'off' });

  await expect
    .poll(
      async () => {
        // Pressing again must not double the change: a reply that had already got through would
        // otherwise make the outbox 2 instead of 1.
        if (isOffered?.()) press();
        return held();
      },
      { timeout: 15_000 },
    )
    .toEqual(expected);
  finish?.();
  await agent.expect(selectMailId).toBeFalsy();
  // A new call shows that the agent isn't stuck. What the service holds is read once more
  // afterwards, to catch a repeat that arrives late.
  await ringAgent(stage, agent);
  expect(await held()).toEqual(expected);
});
