import { createElement, useEffect, useRef } from 'react';
import { type CallBarEvents, type CallBarValues, callBarTag, callBarValuesOf, selectCallBarState } from '../host';
import { AgentRoute, appLogger, CallMode, getStoredLanguage, type LogContext } from '../model';
import {
  type AppStore,
  agentStatusActions,
  callConferenceActions,
  callForwardActions,
  callStateActions,
  selectFirstCallId,
  selectFirstCallMode,
  selectIsMirrowMode,
  selectKessaInterop,
  useAppSelector,
  useAppStore,
} from '../state';

function reactionsOf({ dispatch, getState }: Pick<AppStore, 'dispatch' | 'getState'>): CallBarEvents {
  const log = (logContext: LogContext, message: string) => appLogger.info({ logContext, message });
  const navigate = (route: AgentRoute) => void selectKessaInterop(getState()).navigate(route);
  return {
    endCall: () => dispatch(callStateActions.endCallRequested(selectFirstCallId(getState()) ?? '')),
    toggleHold: (request) => dispatch(callStateActions.toggleHoldRequested(request)),
    toggleMute: (isMuted) => dispatch(callStateActions.toggleMuteRequested(isMuted)),
    toggleRecord: (isRecording) => dispatch(callStateActions.toggleRecordRequested(isRecording)),
    enterTransferMode() {
      log('Call Transfer', 'Enter transfer mode');
      dispatch(callStateActions.setTransferMode());
    },
    exitTransferMode() {
      log('Call Transfer', 'Exit transfer mode');
      dispatch(callForwardActions.setCancelTransferRequested());
    },
    enterConferenceMode(mode) {
      const isRunning = (mode ?? selectFirstCallMode(getState())) === CallMode.OnConference;
      log('Call Conference', `Enter conference mode, ${isRunning ? 'subsequent' : 'first'} member`);
      dispatch(isRunning ? callStateActions.setConferenceSelecting() : callStateActions.setConferenceMode());
      navigate(AgentRoute.Conference);
    },
    exitConferenceMode() {
      log('Call Conference', 'Exit conference mode');
      dispatch(callConferenceActions.setCancelConferenceRequested());
    },
    cancelAddingMemberToConferenceCall: () => dispatch(callConferenceActions.cancelAddConferenceMemberRequested()),
    cancelWarmTransfer: () => dispatch(callForwardActions.cancelWarmTransferRequested()),
    manageAttendees() {
      navigate(AgentRoute.ConferenceAttendees);
      dispatch(agentStatusActions.setActiveTab(AgentRoute.ConferenceAttendees));
    },
    completeWarmTransfer: () => dispatch(callForwardActions.completeWarmTransferRequested()),
    focusOnAddToConference() {
      dispatch(agentStatusActions.setActiveTab(AgentRoute.Conference));
      navigate(AgentRoute.Conference);
    },
    completeConference: () => dispatch(callConferenceActions.completeConferenceRequested()),
  };
}

function CallBarElementBridge({ values }: { values: CallBarValues }) {
  const store = useAppStore();
  const element = useRef<HTMLElement>(null);

  useEffect(() => {
    for (const [name, value] of Object.entries(values)) {
      if (value === undefined) element.current?.removeAttribute(name);
      else element.current?.setAttribute(name, typeof value === 'object' ? JSON.stringify(value) : String(value));
    }
  }, [values]);

  useEffect(() => {
    const bar = element.current;
    const listeners = Object.entries(reactionsOf(store)).map(([name, react]) => {
      const listener = (event: Event) => react((event as CustomEvent).detail);
      bar?.addEventListener(name, listener);
      return () => bar?.removeEventListener(name, listener);
    });
    return () => listeners.forEach((remove) => void remove());
  }, [store]);

  return createElement(callBarTag, { ref: element });
}

/** Outside the desktop, the embedder's element controls the call. The desktop draws a bar of its own. */
export function CallBarContainer() {
  const state = useAppSelector((root) => (selectIsMirrowMode(root) ? undefined : selectCallBarState(root)));
  const mode = state?.firstCall.mode;
  if (!state || !mode || mode === CallMode.Ended) return null;
  return <CallBarElementBridge values={callBarValuesOf(state, getStoredLanguage())} />;
}
