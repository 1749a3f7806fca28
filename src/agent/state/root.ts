/*
 * Combines the slices into the state of the whole store and adds an action that replaces this
 * state. An ordinary action passes through the combined reducer once. An import passes through it
 * twice: the first pass yields the interop object to keep, the second completes the imported
 * record with the initial state of each slice it lacks.
 */
import { type Action, combineReducers, createAction } from '@reduxjs/toolkit';
import { agentInfoSlice } from './agent-info';
import { agentStatusSlice } from './agent-status';
import { aiClassificationAgentNotesSlice } from './ai-notes';
import { appSlice } from './app';
import { appConfigSlice } from './app-config';
import { authenticationSlice } from './authentication';
import { backendSlice } from './backend-status';
import { callConferenceSlice } from './call-conference';
import { callDestinationsSlice } from './call-destinations';
import { callForwardSlice } from './call-forward';
import { callStateSlice } from './call-state';
import { callSummarySlice } from './call-summary';
import { callTransferSlice } from './call-transfer';
import { callerIdSlice } from './caller-id';
import { chatsSlice } from './chats';
import { classificationSlice } from './classification';
import { customStatusesSlice } from './custom-statuses';
import { dailyStatisticsSlice } from './daily-statistics';
import { emailSlice } from './email';
import { errorSlice } from './error';
import { globalStatisticsSlice } from './global-statistics';
import { idleInterop, type KessaInteropService } from './interop';
import { outboundSlice } from './outbound';
import { personalSettingsSlice } from './personal-settings';
import { queuesSlice } from './queues';
import { registrationSlice } from './registration';
import { signalRStatusSlice } from './signalr-status';
import { soapSessionSlice } from './soap-session';
import { toastSlice } from './toast';
import { transcriptsWindowSlice } from './transcripts-window';

/**
 * Selectors and imported records rely on these keys, which can differ from the slice's own name,
 * as destinations does from callDestinationsSlice. An imported key that is not listed here is
 * dropped.
 */
const combinedReducer = combineReducers({
  agentInfo: agentInfoSlice.reducer,
  agentStatus: agentStatusSlice.reducer,
  applicationConfigState: appConfigSlice.reducer,
  authentication: authenticationSlice.reducer,
  app: appSlice.reducer,
  backendStatus: backendSlice.reducer,
  callConference: callConferenceSlice.reducer,
  callerId: callerIdSlice.reducer,
  callForward: callForwardSlice.reducer,
  callState: callStateSlice.reducer,
  callTransfer: callTransferSlice.reducer,
  callSummary: callSummarySlice.reducer,
  chats: chatsSlice.reducer,
  classification: classificationSlice.reducer,
  classificationAIAgentNotes: aiClassificationAgentNotesSlice.reducer,
  customStatuses: customStatusesSlice.reducer,
  dailyStatistics: dailyStatisticsSlice.reducer,
  destinations: callDestinationsSlice.reducer,
  email: emailSlice.reducer,
  error: errorSlice.reducer,
  globalStatistics: globalStatisticsSlice.reducer,
  outbound: outboundSlice.reducer,
  personalSettings: personalSettingsSlice.reducer,
  queues: queuesSlice.reducer,
  registration: registrationSlice.reducer,
  signalRStatus: signalRStatusSlice.reducer,
  soapSession: soapSessionSlice.reducer,
  toast: toastSlice.reducer,
  transcriptsWindow: transcriptsWindowSlice.reducer,
  // No action changes this object; it enters as part of a given state, as in initialRootState. The
  // default is null because combineReducers throws when a reducer returns undefined.
  kessaInterop: (interop: KessaInteropService | null = null) => interop,
});

/**
 * Derived from the reducer, so a slice added above is in the type at once. Slices such as outbound
 * import it as a type only, which keeps the circular import out of the running program.
 */
export type RootState = ReturnType<typeof combinedReducer>;

/**
 * Just the interop object is given. The other reducers receive undefined and answer with their
 * initial state.
 */
export const initialRootState: RootState = combinedReducer({ kessaInterop: idleInterop }, { type: 'init' });

/** Replaces the whole state, but for the interop object, by a record or its JSON text. */
export const importState = createAction('IMPORT_STATE', (preloadedState: Partial<RootState> | string) => ({
  payload: { preloadedState },
}));

export const isImportStateAction = importState.match;

/**
 * With the text '{"toast":{}}' the toast is empty, the other slices return to their initial state
 * and the interop object stays.
 */
export function rootReducer(state: Partial<RootState> | undefined, action: Action): RootState {
  // Needed for an import as well: when the state has no interop object, this pass turns it into
  // null.
  const next = combinedReducer(state, action);
  if (!isImportStateAction(action)) return next;
  const { preloadedState } = action.payload;
  // Text that is not valid JSON throws out of the reducer, so the dispatch fails and the store
  // keeps its former state. An interop object in the import has no effect, as the kept one is
  // spread over it.
  const imported: Partial<RootState> = typeof preloadedState === 'string' ? JSON.parse(preloadedState) : preloadedState;
  // Views read the new state at once, so what the import lacks is filled in here.
  return combinedReducer({ ...imported, kessaInterop: next.kessaInterop }, action);
}
