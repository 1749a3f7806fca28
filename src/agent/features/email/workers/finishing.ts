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
  toAgentStatusPayload,
} from '../../../state';
import { saveEmailDisposition } from './classification';
import { isNoLongerAssigned, reasonOf, reportEmailActionError, throwIfRefused } from './reports';

interface WayOut {
  act(): Generator;
  failure: Pick<EmailActionError, 'actionName' | 'description'>;
  /** Ends the operation, and keeps the e-mail. */
  giveUp: Action;
}

function* finishEmail(entityId: string, status: StatusOption | undefined, { act, failure, giveUp }: WayOut) {
  try {
    yield* act();
    yield* put(emailActions.resetEmailState());
    yield* navigateTo(AgentRoute.Statistics);
    yield* put(classificationActions.clearDispositionData());
    yield* put(agentStatusActions.setAgentStatus(status ? toAgentStatusPayload(status) : availablePayload()));
  } catch (error) {
    yield* reportEmailActionError({ entityId, ...failure, error }, reasonOf(error));
    yield* put(giveUp);
  }
}

/** What is no longer this agent's has left already: the answer to an earlier try was lost. */
const givenAway = (request: Promise<ValidationResult | undefined>) =>
  call(() =>
    request.then(throwIfRefused).catch((failure) => {
      if (!isNoLongerAssigned(failure)) throw failure;
    }),
  );

export const releaseEmail = (entityId: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      yield* saveEmailDisposition();
      yield* givenAway(emailService.releaseToArchive(entityId));
    },
    failure: { actionName: 'Release', description: 'Releasing email is failed' },
    giveUp: emailActions.resetEmailReleasing(),
  });

export const suspendEmail = (entityId: string, dueDate: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      yield* saveEmailDisposition();
      yield* givenAway(emailService.suspendEmail(entityId, dueDate));
    },
    failure: { actionName: 'Suspend email', description: 'Suspend email is failed' },
    giveUp: emailActions.setEmailSuspending({ isActive: false, entityId, dueDate }),
  });

export const sendEmailToQueue = (entityId: string, status?: StatusOption) =>
  finishEmail(entityId, status, {
    *act() {
      const { selectedQueue, selectedPriority } = yield* select(selectSendToQueue);
      yield* givenAway(emailService.sendEmailToQueue(entityId, selectedQueue?.queueId ?? null, selectedPriority));
      yield* saveEmailDisposition();
    },
    failure: { actionName: 'Send email to queues', description: 'Send email to queues is failed' },
    giveUp: emailActions.sendEmailToQueue({ isActive: false }),
  });

export function* openSendToQueue(entityId: string) {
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
  yield* put(emailActions.setFetchingEmailQueues({ isActive: false, entityId }));
}

export function* leaveSendToQueue() {
  const canClassify = yield* select(selectIsClassificationEnabled);
  yield* navigateTo(canClassify ? AgentRoute.EmailClassification : AgentRoute.EmailView);
}
