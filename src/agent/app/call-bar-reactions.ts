/*
 * Translates the events of a call bar into actions of the store and calls to the host. The caller
 * passes in a store and gets one handler for each event. Handlers read the state when they run,
 * not when they are made, so one set can serve many calls in turn.
 */
import type { CallBarEvents } from '../host';
import { AgentRoute, appLogger, CallMode, type LogContext } from '../model';
import {
  type AppStore,
  agentStatusActions,
  callConferenceActions,
  callForwardActions,
  callStateActions,
  selectFirstCallId,
  selectFirstCallMode,
  selectKessaInterop,
} from '../state';

/** What the buttons of a call bar do, in the desktop and outside it. */
export function callBarReactions({ dispatch, getState }: Pick<AppStore, 'dispatch' | 'getState'>): CallBarEvents {
  const log = (logContext: LogContext, message: string) => appLogger.info({ logContext, message });

  // The navigation is not awaited, so the active tab is set and the host is told to show the panel
  // even while it is still under way.
  function show(route: AgentRoute): void {
    const host = selectKessaInterop(getState());
    void host.navigate(route);
    dispatch(agentStatusActions.setActiveTab(route));
    host.showCca();
  }

  return {
    // Without a first call the request still goes out, with an empty id.
    endCall: () => dispatch(callStateActions.endCallRequested(selectFirstCallId(getState()) ?? '')),
    toggleHold: (request) => dispatch(callStateActions.toggleHoldRequested(request)),
    toggleMute: (isMuted) => dispatch(callStateActions.toggleMuteRequested(isMuted)),
    toggleRecord: (isRecording) => dispatch(callStateActions.toggleRecordRequested(isRecording)),
    enterTransferMode() {
      log('Call Transfer', 'Enter transfer mode');
      dispatch(callStateActions.setTransferMode());
      selectKessaInterop(getState()).showCca();
    },
    exitTransferMode() {
      log('Call Transfer', 'Exit transfer mode');
      dispatch(callForwardActions.setCancelTransferRequested());
    },
    enterConferenceMode(mode) {
      // The mode in the event goes before the one in the store. It is read before the dispatch
      // below, which could change it. OnConference leads to "subsequent" and
      // setConferenceSelecting, any other mode to "first" and setConferenceMode.
      const isRunning = (mode ?? selectFirstCallMode(getState())) === CallMode.OnConference;
      log('Call Conference', `Enter conference mode, ${isRunning ? 'subsequent' : 'first'} member`);
      dispatch(isRunning ? callStateActions.setConferenceSelecting() : callStateActions.setConferenceMode());
      show(AgentRoute.Conference);
    },
    exitConferenceMode() {
      log('Call Conference', 'Exit conference mode');
      dispatch(callConferenceActions.setCancelConferenceRequested());
    },
    cancelAddingMemberToConferenceCall: () => dispatch(callConferenceActions.cancelAddConferenceMemberRequested()),
    cancelWarmTransfer: () => dispatch(callForwardActions.cancelWarmTransferRequested()),
    manageAttendees: () => show(AgentRoute.ConferenceAttendees),
    completeWarmTransfer: () => dispatch(callForwardActions.completeWarmTransferRequested()),
    focusOnAddToConference: () => show(AgentRoute.Conference),
    completeConference: () => dispatch(callConferenceActions.completeConferenceRequested()),
  };
}
