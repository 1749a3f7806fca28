/*
 * Ends the agent's work on an e-mail by releasing it, suspending it or handing it to a queue, and
 * opens and leaves the screen for choosing that queue. The three endings share finishEmail, which
 * runs their own step first and clears the state only if it succeeds. Their requests go through
 * giveAway, which decides whether a refusal really means that the e-mail has left already. That
 * decision rests on a note in the state about an earlier try without a clear answer.
 */
import type { Action } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { navigateTo } from '../../../host';
import { AgentRoute, type EmailActionError, type StatusOption, type ValidationResult } from '../../../model';
import {
  agentStatusActions,
  availablePayload,
  classificationActions,
  emailActions,
  selectIsClassificationEnabled,
  selectSendToQueue,
  selectUnansweredEnd,
  toAgentStatusPayload,
} from '../../../state';
import { saveEmailDisposition } from './classification';
import { isUnanswered, isUnexplained, reasonOf, reportEmailActionError, throwIfRefused } from './reports';

/**
 * An exception from `act` is what marks failure; if it returns, the e-mail counts as gone.
 */
interface WayOut {
  act(): Generator;
  failure: Pick<EmailActionError, 'actionName' | 'description'>;
  /** Ends the operation, and keeps the e-mail. */
  giveUp: Action;
}

function* finishEmail(entityId: string, status: StatusOption | undefined, { act, failure, giveUp }: WayOut) {
  try {
    yield* act();
    // Follows `act`, which still needs the state: saving the disposition selects the assigned
    // e-mail. When `act` fails, none of these steps run and the agent keeps the e-mail.
    yield* put(emailActions.resetEmailState());
    yield* navigateTo(AgentRoute.Statistics);
    yield* put(classificationActions.clearDispositionData());
    yield* put(agentStatusActions.setAgentStatus(status ? toAgentStatusPayload(status) : availablePayload()));
  } catch (error) {
    yield* reportEmailActionError({ entityId, ...failure, error }, reasonOf(error));
    yield* put(giveUp);
  }
}

/** A refusal without a reason can mean that the e-mail has left already, as when the answer to an earlier try was lost. */
function* giveAway(mailId: string, send: () => Promise<ValidationResult | undefined>) {
  // Read before the request, because the catch block may write this very mailId into the same
  // state. Read later, a first failure would pass for an expected one.
  const isExpected = mailId === (yield* select(selectUnansweredEnd));
  const sentAt = performance.now();
  try {
    // A refusal with messages comes back as a result, not as an exception, so it is thrown to
    // reach the same catch.
    throwIfRefused(yield* call(send));
  } catch (failure) {
    if (isUnanswered(failure, sentAt)) yield* put(emailActions.setUnansweredEnd(mailId));
    if (!isUnexplained(failure)) throw failure;
    // Take a first try whose connection breaks: it is noted and thrown. If the second gets a bare
    // 404, `isExpected` holds and the e-mail counts as gone. Without such a note the service is
    // asked, and the failure stands unless it confirms.
    if (!isExpected && !(yield* call(emailService.isEmailGone, mailId))) throw failure;
  }
}

export const releaseEmail = (entityId: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      yield* saveEmailDisposition();
      yield* giveAway(entityId, () => emailService.releaseToArchive(entityId));
    },
    failure: { actionName: 'Release', description: 'Releasing email is failed' },
    giveUp: emailActions.resetEmailReleasing(),
  });

export const suspendEmail = (entityId: string, dueDate: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      yield* saveEmailDisposition();
      yield* giveAway(entityId, () => emailService.suspendEmail(entityId, dueDate));
    },
    failure: { actionName: 'Suspend email', description: 'Suspend email is failed' },
    giveUp: emailActions.setEmailSuspending({ isActive: false, entityId, dueDate }),
  });

export const sendEmailToQueue = (entityId: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      const { selectedQueue, selectedPriority } = yield* select(selectSendToQueue);
      const queueId = selectedQueue?.queueId ?? null;
      yield* giveAway(entityId, () => emailService.sendEmailToQueue(entityId, queueId, selectedPriority));
      // Unlike the other two endings, this saves after the request, so a refused hand-over leaves
      // the disposition unsaved.
      yield* saveEmailDisposition();
    },
    failure: { actionName: 'Send email to queues', description: 'Send email to queues is failed' },
    giveUp: emailActions.sendEmailToQueue({ isActive: false }),
  });

export function* openSendToQueue(entityId: string) {
  // Queues fetched before are used again, without another request.
  if ((yield* select(selectSendToQueue)).queues) return yield* navigateTo(AgentRoute.EmailSendToQueue);
  yield* put(emailActions.setFetchingEmailQueues({ isActive: true, entityId }));
  try {
    yield* put(emailActions.setEmailQueues(yield* call(emailService.getEmailQueues, entityId)));
    yield* navigateTo(AgentRoute.EmailSendToQueue);
  } catch (error) {
    yield* reportEmailActionError({
      entityId,
      actionName: 'Get email queues',
      description: 'Get email queues is failed',
      error,
    });
    yield* put(emailActions.cancelSendToQueueEmail());
  }
  // Reached after success and failure alike, so the fetching flag doesn't stay up.
  yield* put(emailActions.setFetchingEmailQueues({ isActive: false, entityId }));
}

export function* leaveSendToQueue() {
  const canClassify = yield* select(selectIsClassificationEnabled);
  yield* navigateTo(canClassify ? AgentRoute.EmailClassification : AgentRoute.EmailView);
}
