/*
 * Takes a suspended e-mail up again and keeps the list and the count of suspended e-mails current.
 * Resuming first marks the e-mail as assigned and loading, then enters the view, loads the
 * classification and at last the e-mail itself; an error on that way undoes the attempt and goes
 * back to monitoring. The list and the count come from the same service call, and their errors are
 * reported without being thrown on.
 */
import { call, put, select } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { getSessionId } from '../../../model';
import {
  classificationActions,
  emailActions,
  selectCurrentStatus,
  selectLastKnownEmailQueueInfo,
  selectSuspendedEmail,
  toAgentStatusPayload,
} from '../../../state';
import { enterEmailView, returnToMonitoring } from './assignment';
import { loadEmailClassification } from './classification';
import { reportEmailActionError } from './reports';

/**
 * The store remembers the queue of one e-mail at a time. If it is another e-mail's, the service is
 * asked and its answer takes that place, so a second call for the same mail needs no request.
 */
function* lastKnownQueueId(mailId: string) {
  const known = yield* select(selectLastKnownEmailQueueInfo);
  if (known.mailId === mailId) return known.queueId;
  const queue = yield* call(emailService.getLastKnownEmailQueueInfo, mailId);
  yield* put(emailActions.setActiveLastKnownEmailQueueInfo({ mailId, ...queue }));
  return queue.queueId;
}

export function* resumeEmail(entityId: string) {
  const sessionId = getSessionId() ?? null;
  const { incomingEmail, dueDateUtc } = (yield* select(selectSuspendedEmail, entityId)) ?? {};
  // A missing id becomes null here, and so does 0, so that the ?? further down goes on to look the
  // queue up.
  const QueueId = incomingEmail?.lastQueueId || null;
  const QueueName = incomingEmail?.lastQueue?.queueName || null;
  yield* put(
    emailActions.updateAssignedEmailInfo({
      MailId: entityId,
      QueueId,
      QueueName,
      SessionId: sessionId,
      BindingId: null,
    }),
  );
  yield* put(emailActions.setActiveEmailLoading({ isActive: true, entityId }));
  // Has to be read before the e-mail view is entered, as this is the status the agent gets back if
  // resuming fails.
  const formerStatus = yield* select(selectCurrentStatus);
  try {
    yield* enterEmailView();
    const queueId = QueueId ?? (yield* lastKnownQueueId(incomingEmail?.mailId ?? entityId));
    yield* loadEmailClassification({ mailId: entityId, sessionId, queueId, wasSuspended: true });
    yield* put(emailActions.setActiveEmail(yield* call(() => emailService.getResumedEmail(entityId))));
  } catch (error) {
    // This try or one before may have resumed it unheard.
    if (dueDateUtc) yield* put(emailActions.returnEmail({ mailId: entityId, dueDate: dueDateUtc }));
    yield* put(classificationActions.clearDispositionData());
    yield* reportEmailActionError({
      entityId,
      actionName: 'Resuming',
      description: 'Resuming suspended email is failed',
      error,
    });
    yield* returnToMonitoring(toAgentStatusPayload(formerStatus));
  }
  // Reached after success and after a handled error alike, so neither flag stays set when resuming
  // has failed.
  yield* put(emailActions.setActiveEmailLoading({ isActive: false, entityId }));
  yield* put(emailActions.setEmailResuming({ isActive: false, entityId }));
}

export function* loadSuspendedEmails({ top }: { top?: number }) {
  yield* put(emailActions.setSuspendedEmailsLoading(true));
  try {
    const query = { top, expand: [{ incomingEmail: { expand: ['lastQueue'] } }], orderBy: 'dueDateUtc' };
    const { emails, count } = yield* call(emailService.getSuspendedEmails, query);
    yield* put(emailActions.updateSuspendedEmails(emails));
    yield* put(emailActions.setSuspendedEmailsCount(count));
  } catch (error) {
    const actionName = 'Getting suspended emails';
    yield* reportEmailActionError({
      entityId: 'Suspended emails',
      actionName,
      description: `${actionName} is failed`,
      error,
    });
  }
  yield* put(emailActions.setSuspendedEmailsLoading(false));
}

export function* countSuspendedEmails() {
  try {
    // Asks for no e-mails at all, since just the count is used; the list in the store stays as it
    // is.
    const { count } = yield* call(emailService.getSuspendedEmails, { top: 0 });
    yield* put(emailActions.setSuspendedEmailsCount(count));
    yield* put(emailActions.notifySuspendedEmailsCountUpdate({ count }));
  } catch (error) {
    const actionName = 'Getting suspended emails counter';
    yield* reportEmailActionError({
      entityId: 'Suspended emails counter',
      actionName,
      description: `${actionName} is failed`,
      error,
    });
  }
}
