/*
 * Takes in e-mails that the service assigns to the agent and gives back those that can't be taken.
 * A hub event either stores the assignment or dispatches its return; the stored assignment starts
 * the worker that opens the view, fetches the message, asks for a notification and loads the
 * classification. If one of these steps throws, the e-mail is returned to its queue and the agent
 * goes back to the statistics page with the former status.
 */
import type { Action, PayloadAction } from '@reduxjs/toolkit';
import { call, put, race, select, take } from 'typed-redux-saga';
import { emailService, type HubHandlers, sendUntilTaken } from '../../../backend';
import { belowQueue, hostInteropBridge, navigateTo, showDesktopNotification } from '../../../host';
import {
  AgentRoute,
  AgentStatus,
  appLogger,
  type EmailAssignment,
  type EmailMessage,
  EmailPriority,
  formatEmailAddressList,
} from '../../../model';
import {
  type AgentStatusPayload,
  agentStatusActions,
  busyEmailingPayload,
  classificationActions,
  type EmailReturn,
  emailActions,
  selectCurrentStatus,
  selectEmailLanguage,
  selectIsEmailEnabled,
  selectIsMirrowMode,
  selectMailId,
  selectSendToQueue,
  selectStartingNewEmail,
  toAgentStatusPayload,
} from '../../../state';
import { loadEmailClassification } from './classification';
import { logFailure, reportEmailActionError, throwIfRefused } from './reports';

const giveBack = ({ MailId, QueueId: queueId }: EmailAssignment, priority: EmailPriority) =>
  emailActions.returnEmail({ mailId: MailId ?? '', queueId, priority });

export const emailHubEvents: HubHandlers = {
  AgentHub: {
    // An agent who isn't busy with e-mail gets the assignment. A busy one returns it if another
    // e-mail is open or a new one is being started; a repeated notice of the e-mail already open
    // is ignored.
    NotifyEmailAssigment({ store }, assignment) {
      if (!selectIsEmailEnabled(store.getState()) || !assignment?.MailId) return;
      appLogger.info({ logContext: 'Email', message: 'SignalR for email assignment', contents: assignment });
      const state = store.getState();
      if (selectCurrentStatus(state).status !== AgentStatus.BusyOnEmail)
        store.dispatch(emailActions.setAssignedEmailInfo(assignment));
      // It has crossed the agent's own start of an e-mail, whose draft it would push aside.
      else if (selectStartingNewEmail(state).isActive || assignment.MailId !== selectMailId(state))
        store.dispatch(giveBack(assignment, EmailPriority.Priority5));
    },
  },
};

/** Until it has answered, the service may count the e-mail as this agent's, and sends no other. */
export function* returnEmail({ payload }: PayloadAction<EmailReturn>) {
  const { mailId } = payload;
  // The mere presence of `dueDate`, even an undefined one, makes this a suspension; otherwise the
  // e-mail goes to the queue.
  const send = () =>
    'dueDate' in payload
      ? emailService.suspendEmail(mailId, payload.dueDate)
      : emailService.sendEmailToQueue(mailId, payload.queueId, payload.priority);
  const isHereAgain = (action: Action) =>
    [emailActions.setAssignedEmailInfo, emailActions.updateAssignedEmailInfo].some(
      ({ match }) => match(action) && action.payload.MailId === mailId,
    );
  // If the same e-mail is assigned again while its return is still being sent, the race cancels
  // the sending; a further attempt could take away an e-mail that the agent has just been given.
  yield* race([call(sendUntilTaken, () => send().then(throwIfRefused), { onFailure: logFailure }), take(isHereAgain)]);
  if ('dueDate' in payload) yield* put(emailActions.suspendedEmailsCounterRequested());
}

export function* enterEmailView() {
  if (!(yield* select(selectIsEmailEnabled))) return;
  // Ends the start of a new e-mail; as `isActive` is false, the watcher doesn't run the worker
  // that begins one.
  yield* put(emailActions.setStartingNewEmail({ isActive: false }));
  yield* navigateTo(AgentRoute.EmailView);
  yield* put(agentStatusActions.setAgentStatus(busyEmailingPayload()));
}

export function* returnToMonitoring(status: AgentStatusPayload) {
  yield* navigateTo(AgentRoute.Statistics);
  yield* put(agentStatusActions.setAgentStatus(status));
}

export function* receiveAssignedEmail(assignment: EmailAssignment) {
  const { QueueId: queueId, SessionId: sessionId } = assignment;
  const entityId = assignment.MailId ?? '';
  const { selectedPriority } = yield* select(selectSendToQueue);
  // Read before `enterEmailView` makes the agent busy; afterwards the status to go back to would
  // be lost.
  const formerStatus = yield* select(selectCurrentStatus);
  yield* put(emailActions.setActiveEmailLoading({ isActive: true, entityId }));
  try {
    yield* enterEmailView();
    const email = yield* call(emailService.getAssignedEmail, assignment);
    yield* put(emailActions.setActiveEmail(email));
    yield* put(emailActions.showEmailNotification({ email, emailAssignment: assignment }));
    yield* loadEmailClassification({ mailId: entityId, queueId, sessionId });
  } catch (error) {
    const description = 'Receiving assigned email is failed';
    yield* reportEmailActionError({ entityId, actionName: 'Receiving', description, error });
    yield* put(giveBack(assignment, selectedPriority));
    yield* put(classificationActions.clearDispositionData());
    yield* returnToMonitoring(toAgentStatusPayload(formerStatus));
  }
  // Stands after the catch, so loading ends on success and on failure alike.
  yield* put(emailActions.setActiveEmailLoading({ isActive: false, entityId }));
}

/**
 * Errors end here in the log, so a failed notification doesn't send back an e-mail that has been
 * received.
 */
export function* notifyOfEmail({ email, emailAssignment }: { email: EmailMessage; emailAssignment: EmailAssignment }) {
  try {
    const sender = formatEmailAddressList(email.from);
    const subject = email.subject ?? '';
    const queueName = emailAssignment.QueueName ?? '';
    if (yield* select(selectIsMirrowMode)) {
      hostInteropBridge.showEmailNotification({ emailId: email.mailId, emailAddress: sender, subject, queueName });
      return;
    }
    const message = belowQueue(queueName, subject);
    const notificationData = { lang: yield* select(selectEmailLanguage), customerName: sender, message };
    yield* call(showDesktopNotification, { notificationData, playSound: true });
  } catch (error) {
    appLogger.error({ logContext: 'Email', message: 'Failed to show email notification', contents: error });
  }
}
