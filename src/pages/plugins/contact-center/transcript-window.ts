/*
 * Ties the transcript to the agent's store through three subscriptions that share shownCallId. One
 * carries out requests to show or close, one passes on the status of the shown call, and one
 * closes the transcript when the first call becomes another.
 */
import { inject } from '@angular/core';
import { type Observable, takeUntil } from 'rxjs';
import type { AppStore } from '#agent';
import { FailureReporter } from '../service/failure-reporter';
import { TranscriptsApi } from '../transcripts/transcripts-api';
import type { AgentModule } from './agent-module';
import { selected } from './selected';

/** Opens and closes a call's transcript when the agent application asks for it, and tells it how the call goes. */
export function injectTranscriptWindow(ended$: Observable<unknown>) {
  const transcripts = inject(TranscriptsApi);
  const failures = inject(FailureReporter);
  let shownCallId: string | undefined;

  // Clearing the id makes a repeated close harmless: the second one finds nothing to close.
  function close(): void {
    if (shownCallId) transcripts.close(shownCallId);
    shownCallId = undefined;
  }

  function follow(agent: AgentModule, store: AppStore): void {
    const { CallMode, TranscriptsWindowEvent, transcriptsWindow } = agent;

    // Only the first call can be active or on hold. With 'maya' as first call, asking for 'noor'
    // gives Ended, as does a call without a mode.
    function statusOf(callId: string | undefined): string {
      const { caller, mode, isOnHold } = agent.selectCallState(store.getState()).firstCall;
      if (caller.callId !== callId || !mode || mode === CallMode.Ending || mode === CallMode.Ended)
        return CallMode.Ended;
      return isOnHold.value ? CallMode.OnHold : CallMode.Active;
    }

    selected(store, agent.selectTranscriptsWindow)
      .pipe(takeUntil(ended$))
      .subscribe(({ currentEvent, currentCallId }) => {
        if (currentEvent === TranscriptsWindowEvent.Close) {
          close();
          store.dispatch(transcriptsWindow.actions.setTranscriptsWindowConditionClosed());
        } else if (currentEvent === TranscriptsWindowEvent.Show && currentCallId) {
          // Set before the dispatch below, which runs the store's listeners: the other two
          // subscriptions read this id.
          shownCallId = currentCallId;
          transcripts
            .open(currentCallId, statusOf(currentCallId))
            .catch((error) => failures.report('PLUGINS.VOICE.ACTION_FAILED', error));
          store.dispatch(transcriptsWindow.actions.setTranscriptsWindowConditionOpen());
        }
      });

    // shownCallId is no part of the store, so a new id is noticed at the next dispatch. If the new
    // call has the same status as the former, nothing is emitted, but open has already passed that
    // status on.
    selected(store, () => shownCallId && statusOf(shownCallId))
      .pipe(takeUntil(ended$))
      .subscribe((status) => {
        if (shownCallId && status) transcripts.updateStatus(shownCallId, status);
      });
    selected(store, agent.selectFirstCallId)
      .pipe(takeUntil(ended$))
      .subscribe((callId) => {
        // Runs only when the first call's id changes, so other updates of the store don't close a
        // transcript.
        if (callId !== shownCallId) close();
      });
    ended$.subscribe(close);
  }

  return { follow };
}
