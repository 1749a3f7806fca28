/*
 * Runs lists of e-mail actions through `stateAfter` and checks the resulting state, partly through
 * the selectors. The cases cover what has to survive a reset, the order of attachments, the count
 * of failed changes and the end of the address check.
 */
import { expect, test } from 'vitest';
import { ADDRESS_VALIDATION_ACTION, type AttachmentListItem, AttachmentUploadState, createEmailDraft } from '../model';
import { stateAfter } from '../testing/state-after';
import { emailActions as email, selectEmailErrorForRetryCount, selectIsEmailBusy } from '.';

/**
 * Each call builds a new object, so the comparisons below go by content and not by identity.
 */
const item = (listItemId: string, type = AttachmentUploadState.Unknown): AttachmentListItem => ({
  listItemId,
  fileInfo: { name: 'a', fullFileName: 'a.txt', size: 1 },
  uploadInfo: { type },
});

test('a sent reply leaves no draft and nothing busy', () => {
  const sending = [
    email.setEmailReply(createEmailDraft({ draftId: 'd' })),
    email.setEmailReplySending({ isActive: true, entityId: 'm' }),
  ];
  expect(selectIsEmailBusy(stateAfter(...sending))).toBe(true);

  // `replied` is set before the reset, which shows that resetting the reply leaves that flag
  // alone.
  const sent = stateAfter(...sending, email.setEmailReplied(true), email.resetEmailReply());
  expect(selectIsEmailBusy(sent)).toBe(false);
  expect(sent.email).toMatchObject({ replied: true, replyEmail: createEmailDraft() });
});

test('the end of the work keeps what belongs to the session', () => {
  const state = stateAfter(
    email.setLanguage('de'),
    email.setSuspendedEmailsCount(2),
    email.setEmailSuspending({ isActive: true }),
    email.resetEmailState(),
  );
  expect(state.email).toMatchObject({ language: 'de', suspendedEmails: { count: 2 }, suspending: { isActive: false } });
});

test('an upload that is tried again keeps its place', () => {
  const state = stateAfter(
    email.addAttachmentsReply([item('1', AttachmentUploadState.Failed), item('2')]),
    email.addAttachmentsReply([item('1')]),
  );
  // Item 1 is back at the first place with its new upload state, not added as a third entry.
  expect(state.email.replyEmail.attachments).toEqual([item('1'), item('2')]);
});

test('nothing is left to retry once every failed change is stored', () => {
  const failures = [email.setEmailErrorsForRetry({ subject: 'a' }), email.addAttachmentForRetry(item('1'))];
  expect(selectEmailErrorForRetryCount(stateAfter(...failures))).toBe(2);
  // The subject to remove carries another value than the failed one: the field's name decides, not
  // its content.
  expect(
    selectEmailErrorForRetryCount(
      stateAfter(...failures, email.removeEmailErrorFromRetry({ subject: 'b' }), email.removeAttachmentFromRetry('1')),
    ),
  ).toBe(0);
});

// Only a failure of the address check itself may end the check.
test.each([
  [ADDRESS_VALIDATION_ACTION, false],
  ['Updating email draft', true],
])('after a failure of "%s" the address check still runs: %s', (actionName, expected) => {
  const state = stateAfter(
    email.setValidationInProgress(),
    email.setEmailActionError({ actionName, description: '', error: null }),
  );
  expect(state.email.emailValidationInProgress).toBe(expected);
});
