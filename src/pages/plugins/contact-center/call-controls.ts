/*
 * Turns presses on the call bar's buttons into values on streams, actions for the store or a
 * change of view. The streams become part of the interop object, while `eventsFor` makes the
 * handlers later, when the module and its store are there. Handlers whose work goes on in a view
 * open the area as well.
 */
import { inject, NgZone } from '@angular/core';
import { Subject } from 'rxjs';
import type { AgentRoute, AppStore, CallBarEvents, HoldRequest, KessaInteropService } from '#agent';
import type { AgentModule } from './agent-module';
import { AgentWorkspace } from './agent-workspace';

/** The streams of the interop object that the call bar's buttons feed. */
export function injectCallControls(navigate: (route: AgentRoute) => void) {
  const workspace = inject(AgentWorkspace);
  const zone = inject(NgZone);

  // `satisfies` checks the names and types against the interop service but keeps each one a
  // `Subject`, so the handlers can call `next`.
  const streams = {
    endCallRequested$: new Subject<string>(),
    toggleHold$: new Subject<HoldRequest>(),
    toggleRecord$: new Subject<boolean>(),
    showTransfer$: new Subject<void>(),
    cancelTransfer$: new Subject<void>(),
    completeTransfer$: new Subject<void>(),
    showConference$: new Subject<void>(),
    showConferenceSelecting$: new Subject<void>(),
    cancelConference$: new Subject<void>(),
    cancelAddMemberToConference$: new Subject<void>(),
    completeConference$: new Subject<void>(),
  } satisfies Partial<KessaInteropService>;

  function eventsFor(agent: AgentModule, { dispatch, getState }: AppStore): CallBarEvents {
    // The handlers may be called from outside Angular's zone, and opening the area can mean a
    // navigation, which Angular has to notice.
    const openArea = () => zone.run(() => workspace.open());

    function show(route: AgentRoute): void {
      navigate(route);
      dispatch(agent.agentStatus.actions.setActiveTab(route));
      openArea();
    }

    return {
      endCall: () => streams.endCallRequested$.next(agent.selectFirstCallId(getState()) ?? ''),
      toggleHold: (request) => streams.toggleHold$.next(request),
      toggleMute: (isMuted) => dispatch(agent.callState.actions.toggleMuteRequested(isMuted)),
      toggleRecord: (isRecording) => streams.toggleRecord$.next(isRecording),
      // Opens the area without naming a route, unlike the conference handlers, which go through
      // `show`.
      enterTransferMode() {
        streams.showTransfer$.next();
        openArea();
      },
      exitTransferMode: () => streams.cancelTransfer$.next(),
      cancelWarmTransfer: () => streams.cancelTransfer$.next(),
      completeWarmTransfer: () => streams.completeTransfer$.next(),
      enterConferenceMode(mode) {
        // Only a call that is already `OnConference` asks for the selection; every other mode asks
        // for the conference itself. The stream is fed before the view changes.
        (mode === agent.CallMode.OnConference ? streams.showConferenceSelecting$ : streams.showConference$).next();
        show(agent.AgentRoute.Conference);
      },
      focusOnAddToConference: () => show(agent.AgentRoute.Conference),
      exitConferenceMode: () => streams.cancelConference$.next(),
      cancelAddingMemberToConferenceCall: () => streams.cancelAddMemberToConference$.next(),
      completeConference: () => streams.completeConference$.next(),
      manageAttendees: () => show(agent.AgentRoute.ConferenceAttendees),
    };
  }

  return { streams, eventsFor };
}
