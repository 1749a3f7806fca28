/*
 * Describes replying, forwarding and writing a new e-mail as three records of one shape, so that
 * the draft workers can run the same steps for whichever kind they are given. A record ties
 * together the selector, the route, the service calls, the actions and the failure texts. The
 * records also serve as identities: isAnswer compares them, and the interrupted drafts are kept in
 * a map under them. Pass them on as they are, since a copy would match neither.
 */
import { select } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { AgentRoute } from '../../../model';
import {
  emailActions as actions,
  type RootState,
  selectForwardEmail,
  selectNewEmail,
  selectReplyEmail,
} from '../../../state';

/**
 * `update` has two sides: workers dispatch it, and queueChanges listens for its type. A change put
 * by a worker is therefore stored and checked just like one the agent types.
 */
export const reply = {
  select: selectReplyEmail,
  route: AgentRoute.EmailReply,
  create: emailService.getReplyEmailDraft,
  send: emailService.sendReplyEmail,
  setOpen: actions.setEmailReplying,
  set: actions.setEmailReply,
  update: actions.updateEmailReply,
  reset: actions.resetEmailReply,
  setSending: actions.setEmailReplySending,
  setSent: actions.setEmailReplied,
  setDiscarding: actions.setEmailReplyDiscarding,
  addAttachments: actions.addAttachmentsReply,
  updateAttachment: actions.updateAttachmentReply,
  removeAttachment: actions.removeAttachmentReply,
  sendFailure: { actionName: 'Send reply', description: 'Sending email reply is failed' },
  discardFailure: { actionName: 'Discard reply', description: 'Discard email reply is failed' },
};

/**
 * Must keep the same keys as `reply`, because code that takes an AnswerKind uses either without
 * asking which it has.
 */
export const forward = {
  select: selectForwardEmail,
  route: AgentRoute.EmailForward,
  create: emailService.getForwardEmailDraft,
  send: emailService.sendForwardEmail,
  setOpen: actions.setEmailForwarding,
  set: actions.setEmailForward,
  update: actions.updateEmailForward,
  reset: actions.resetEmailForward,
  setSending: actions.setEmailForwardSending,
  setSent: actions.setEmailForwarded,
  setDiscarding: actions.setEmailForwardDiscarding,
  addAttachments: actions.addAttachmentsForward,
  updateAttachment: actions.updateAttachmentForward,
  removeAttachment: actions.removeAttachmentForward,
  sendFailure: { actionName: 'Send forward', description: 'Sending email forward is failed' },
  discardFailure: { actionName: 'Discard forward', description: 'Discard email forward is failed' },
};

/**
 * There is no `setSent` here, as no e-mail in hand could be marked as answered. Callers therefore
 * ask isAnswer before they use it.
 */
export const newEmail = {
  select: selectNewEmail,
  route: AgentRoute.EmailSend,
  create: emailService.getSendNewEmailDraft,
  send: emailService.sendNewEmail,
  setOpen: actions.setStartingNewEmail,
  set: actions.setEmailSend,
  update: actions.updateEmailSend,
  reset: actions.resetSendingNewEmail,
  setSending: actions.setSendingNewEmail,
  setDiscarding: actions.setDiscardingNewEmail,
  addAttachments: actions.addAttachmentsNewEmail,
  updateAttachment: actions.updateAttachmentNewEmail,
  removeAttachment: actions.removeAttachmentNewEmail,
  sendFailure: { actionName: 'Send new email', description: 'Sending new email is failed' },
  discardFailure: { actionName: 'Discard reply', description: 'Discard outgoing email is failed' },
};

/** A draft that belongs to the e-mail in hand. */
export type AnswerKind = typeof reply | typeof forward;
/**
 * Without narrowing, code can use just the keys that all three records share.
 */
export type DraftKind = AnswerKind | typeof newEmail;

/**
 * Compares by identity, so whatever isn't this very `newEmail` object passes as an answer.
 */
export const isAnswer = (kind: DraftKind): kind is AnswerKind => kind !== newEmail;

/**
 * Reads nothing until it is run with `yield*`, and then gives the draft of that moment. Workers
 * call it again after a wait, because the earlier result doesn't follow the state.
 */
export const draftOf = (kind: DraftKind) => select((state: RootState) => kind.select(state));
