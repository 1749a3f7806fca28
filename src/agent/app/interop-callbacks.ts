/*
 * Turns the host's callbacks into work on the store. Most of them dispatch one action and return
 * at once, so the outcome shows later in the state and not as a result to the caller. Three go
 * another way: logout clears the session, selectChat hands the whole store to showChat, and tidyUp
 * calls the interop object that the state holds.
 */
import { showChat } from '../features/chat';
import { clearSession } from '../features/session';
import type { InteropCallbacks } from '../host';
import { resolveEmailLanguage } from '../model';
import {
  type AppStore,
  agentStatusActions,
  appActions,
  appConfigActions,
  callConferenceActions,
  callDestinationsActions,
  callForwardActions,
  callStateActions,
  emailActions,
  errorActions,
  outboundActions,
  selectKessaInterop,
  soapSessionActions,
} from '../state';

export function createInteropCallbacks(store: AppStore): InteropCallbacks {
  const { dispatch, getState } = store;
  return {
    setLanguage(tag) {
      dispatch(appActions.setLanguage(tag));
      // The app takes the tag as it came, the e-mail part the language that resolveEmailLanguage
      // finds for it. Without this second action, e-mail would stay in the former language.
      dispatch(emailActions.setLanguage(resolveEmailLanguage(tag)));
    },
    setMirrowMode: () => dispatch(appConfigActions.setAppType('mirrow')),
    showConference: () => dispatch(callStateActions.setConferenceMode()),
    showConferenceSelect: () => dispatch(callStateActions.setConferenceSelecting()),
    cancelConference: () => dispatch(callConferenceActions.setCancelConferenceRequested()),
    cancelAddMemberToConference: () => dispatch(callConferenceActions.cancelAddConferenceMemberRequested()),
    completeAddMemberToConference: () => dispatch(callConferenceActions.conferenceMembersRequested()),
    completeConference: () => dispatch(callConferenceActions.completeConferenceRequested()),
    showTransfer: () => dispatch(callStateActions.setTransferMode()),
    cancelTransfer: () => dispatch(callForwardActions.setCancelTransferRequested()),
    completeTransfer: () => dispatch(callForwardActions.completeWarmTransferRequested()),
    setMirrowContacts: (contacts, isUpdate) =>
      dispatch(callDestinationsActions.setMirrowContactsSucceeded({ contacts, isUpdate })),
    // Two slices keep the presence, the call destinations and the agent's status, so both have to
    // be told or they drift apart.
    setMirrowStatus(presence) {
      dispatch(callDestinationsActions.receivingMirrowPresence(presence));
      dispatch(agentStatusActions.setAgentMirrowPresence(presence));
    },
    toggleRecord: (isRecording) => dispatch(callStateActions.toggleRecordRequested(isRecording)),
    // The request is passed on unchanged. One such as { callId, isOnHold: true } names the call
    // that is to be held.
    toggleHold: (request) => dispatch(callStateActions.toggleHoldRequested(request)),
    // The promise is dropped on purpose: the host gets no sign of when the session has been
    // cleared.
    logout: () => void clearSession(),
    setHasNoSoapSession: () => dispatch(soapSessionActions.setSoapSessionStatus({ hasSession: false })),
    setRequestedCallId: (hostCallId) => dispatch(callStateActions.setRequestedCallId(hostCallId)),
    selectChat: (chatId) => showChat(store, chatId),
    endCallFromMirrow: (callId) => dispatch(callStateActions.setCallEnding(callId)),
    endCallRequested: (callId) => dispatch(callStateActions.endCallRequested(callId)),
    setMirrowDeskphone: (isDeskPhone) => dispatch(callStateActions.setRequestedDeskphone(isDeskPhone)),
    openTelLink: (phoneNumber) => dispatch(outboundActions.startDiallingOutRequested(phoneNumber)),
    showNoInternetConnectionError: () => dispatch(errorActions.showNoConnectionError({ type: 'noInternetConnection' })),
    hideNoInternetConnectionError: () => dispatch(errorActions.hideNoConnectionError()),
    // The state is read at the time of the call, so the interop object is the one held then, not
    // the one from when the callbacks were made.
    tidyUp: () => selectKessaInterop(getState()).tidyUp(),
  };
}
