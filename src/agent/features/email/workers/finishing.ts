import { call, put, select } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { navigateTo } from '../../../host';
import { AgentRoute, type StatusOption } from '../../../model';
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
import { reasonOf, reportEmailActionError, throwIfRefused } from './reports';

function* leaveEmail(status: StatusOption | undefined) {
  yield* put(emailActions.resetEmailState());
  yield* navigateTo(AgentRoute.Statistics);
  yield* put(classificationActions.clearDispositionData());
  yield* put(agentStatusActions.setAgentStatus(status ? toAgentStatusPayload(status) : availablePayload()));
}

export function* releaseEmail(entityId: string, status?: StatusOption) {
  try {
    yield* saveEmailDisposition();
    yield* call(emailService.releaseToArchive, entityId);
    yield* leaveEmail(status);
  } catch (error) {
    yield* reportEmailActionError({ entityId, actionName: 'Release', description: 'Releasing email is failed', error });
    yield* put(emailActions.resetEmailReleasing());
  }
}

export function* suspendEmail(entityId: string, dueDate: string, status?: StatusOption) {
  try {
    yield* saveEmailDisposition();
    throwIfRefused(yield* call(emailService.suspendEmail, entityId, dueDate));
    yield* leaveEmail(status);
  } catch (error) {
    const record = { entityId, actionName: 'Suspend email', description: 'Suspend email is failed', error };
    yield* reportEmailActionError(record, reasonOf(error));
    yield* put(emailActions.setEmailSuspending({ isActive: false, entityId, dueDate }));
  }
}

export function* sendEmailToQueue(entityId: string, status?: StatusOption) {
  try {
    const { selectedQueue, selectedPriority } = yield* select(selectSendToQueue);
    throwIfRefused(
      yield* call(emailService.sendEmailToQueue, entityId, selectedQueue?.queueId ?? null, selectedPriority),
    );
    yield* saveEmailDisposition();
    yield* leaveEmail(status);
  } catch (error) {
    const record = {
      entityId,
      actionName: 'Send email to queues',
      description: 'Send email to queues is failed',
      error,
    };
    yield* reportEmailActionError(record, reasonOf(error));
    yield* put(emailActions.sendEmailToQueue({ isActive: false }));
  }
}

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
