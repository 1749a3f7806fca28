/*
 * Holds back actions that would cost the agent an open reply or forward until the agent agrees.
 * The guard wraps an action; when called with a draft open, it puts a question into the store
 * together with a closure over the action and its arguments. The modal shows that question, and
 * either drops it or runs the closure.
 */
import { useEffect } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellModal } from '#kit/react/modal';
import {
  emailActions,
  selectActiveBlockingOperation,
  useAppDispatch,
  useAppSelector,
  useAppStore,
} from '../../../state';
import { useEmailTranslations } from '../texts';

/**
 * These names are keys of the e-mail state as well as of the questions below, so a new kind of
 * draft needs an entry in both.
 */
type OpenDraft = 'replying' | 'forwarding';

/** Gives `action`, held back by a question while one of these drafts is open. */
export function useUnsavedProgressGuard<Args extends unknown[]>(
  action: (...args: Args) => void,
  drafts: OpenDraft[] = ['replying', 'forwarding'],
): (...args: Args) => void {
  const store = useAppStore();
  const { translations } = useEmailTranslations();
  const questions = {
    replying: {
      header: translations.ReplyWillBeDiscardedHeader,
      content: translations.ReplyDraftWillBeDiscardedContent,
    },
    forwarding: {
      header: translations.ForwardWillBeDiscardedHeader,
      content: translations.ForwardDraftWillBeDiscardedContent,
    },
  };
  return (...args) => {
    // Read from the store at the time of the call, so a draft opened since the last render still
    // counts. The first match in the order of drafts wins: with both open, the default list asks
    // about the reply, and one consent runs the action.
    const open = drafts.find((draft) => store.getState().email[draft].isActive);
    if (open)
      store.dispatch(emailActions.setActiveUnsavedProgressModal({ ...questions[open], action: () => action(...args) }));
    else action(...args);
  };
}

export function UnsavedProgressModal() {
  const operation = useAppSelector(selectActiveBlockingOperation);
  const dispatch = useAppDispatch();
  const { translations } = useEmailTranslations();
  // A question whose screen has gone must not come back on the next one.
  useEffect(() => () => void dispatch(emailActions.setActiveUnsavedProgressModal(undefined)), [dispatch]);
  if (!operation) return null;

  const close = () => dispatch(emailActions.setActiveUnsavedProgressModal(undefined));
  // The question is cleared after the action has run, so a question that the action raised at once
  // would be cleared with it. Discarding the draft is left to the action; nothing here touches it.
  function proceed() {
    operation?.action();
    close();
  }
  return (
    <StrellModal
      qaIdentifier="unsaved-progress-modal"
      role="alertdialog"
      width={450}
      heading={operation.header}
      description={operation.content}
      closeLabel={translations.Close}
      onClose={close}
    >
      <footer>
        <StrellButton
          qaIdentifier="unsave-progress-modal-cancel"
          type="secondary"
          style="neutral"
          text={translations.Cancel}
          onClick={close}
        />
        <StrellButton
          qaIdentifier="unsave-progress-modal-action"
          style="dangerous"
          text={translations.DiscardAndContinue}
          onClick={proceed}
        />
      </footer>
    </StrellModal>
  );
}
