/*
 * Decides what a click on Send leads to, and keeps the outcome in one step: writing, refused,
 * asking about the subject, or waiting for validation. A submit flushes what was typed, checks the
 * latest draft and picks the step. An effect ends the wait once validation is no longer in
 * progress, and either refuses or sends. The caller shows the errors, and answers the question
 * about the subject with send or goOnWriting.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { getRecordKeys } from '#shared/values/records';
import {
  emailActions,
  selectDraftValidation,
  selectIsEmailBusy,
  selectIsEmailValidationInProgress,
  selectMailId,
  useAppSelector,
  useAppStore,
} from '../../../state';
import { useEmailTranslations } from '../texts';
import { type DraftKind, isAnswer, reply } from '../workers/draft-kinds';
import { areFilesMissing, type DraftErrors, errorsAtSend, recipientHeaders, serviceErrors } from './draft-errors';

/** From the click on Send to the action: the check of the fields, the question about the subject, the wait for verdicts. */
export function useSending(kind: DraftKind, flushTyped: () => void) {
  const store = useAppStore();
  const required = useEmailTranslations().translations.EmailInputValidation.Required;
  const draft = useAppSelector((state) => kind.select(state));
  const { draftId = '', to } = draft;
  const validation = useAppSelector((state) => selectDraftValidation(state, draftId));
  const isValidating = useAppSelector(selectIsEmailValidationInProgress);
  const [step, setStep] = useState<'writing' | 'refused' | 'asking' | 'waiting'>('writing');

  function send(): void {
    flushTyped();
    setStep('writing');
    store.dispatch(
      kind.setSending({ isActive: true, entityId: isAnswer(kind) ? selectMailId(store.getState()) : null }),
    );
  }

  function refuse(errors: DraftErrors): void {
    setStep('refused');
    // For a reply no error is written to the store. The 'refused' step is what makes a missing
    // recipient show in the errors returned below.
    if (kind === reply) return;
    for (const headerName of getRecordKeys(errors as Required<DraftErrors>)) {
      const common = { invalid: true, errorMessages: [errors[headerName] ?? ''] };
      store.dispatch(emailActions.updateDraftHeaderValidation({ draftId, headerName, validation: { common } }));
    }
  }

  function submit(): void {
    if (step === 'waiting') return;
    flushTyped();
    // From the store: what was typed last has reached it only now.
    const state = store.getState();
    const latest = kind.select(state);
    const mustWait = selectIsEmailValidationInProgress(state);
    const errors = errorsAtSend(latest, serviceErrors(selectDraftValidation(state, draftId)), mustWait, required);
    // Errors win over the question, and the question wins over the wait when the draft is an
    // answer. A subject of three spaces trims to '' and counts as missing.
    if (Object.keys(errors).length > 0) refuse(errors);
    else if (!latest.subject?.trim() && (isAnswer(kind) || !mustWait)) setStep('asking');
    else if (mustWait) setStep('waiting');
    else send();
  }

  // As an effect event it sees the draft and verdicts of the latest render, without making the
  // effect below run at each edit. Recipients and files are checked again because they may have
  // changed during the wait.
  const sendAfterValidation = useEffectEvent(() => {
    const hasBadAddress = recipientHeaders.some((header) => validation?.[header].address?.invalid);
    if (hasBadAddress || to.length === 0 || areFilesMissing(draft)) setStep('refused');
    else send();
  });
  useEffect(() => {
    if (step === 'waiting' && !isValidating) sendAfterValidation();
  }, [step, isValidating]);

  // Another tab takes the screen away. Then the service judges the addresses.
  const sendUnlessDropped = useEffectEvent(() => {
    // Read from the store at the time of leaving: if the kind holds another draft by then, or the
    // e-mail is busy, nothing is sent.
    const state = store.getState();
    if (step === 'waiting' && kind.select(state).draftId === draftId && !selectIsEmailBusy(state)) send();
  });
  // The empty dependencies tie the cleanup to unmounting; with step among them it would run at
  // each change of step.
  useEffect(() => () => sendUnlessDropped(), []);

  const errors = { ...serviceErrors(validation), ...(step === 'refused' && to.length === 0 && { to: required }) };
  return {
    errors,
    submit,
    send,
    isAskingForSubject: step === 'asking',
    isWaiting: step === 'waiting',
    goOnWriting: () => setStep('writing'),
  };
}
