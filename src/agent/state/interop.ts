/*
 * Defines how the agent application and its host talk to each other. The host speaks through the
 * observables, and the application answers or reports through the methods. `idleInterop` fulfils
 * the same contract without a host, so callers need no check for a missing service. A new member
 * of the interface needs its idle counterpart too, or the code no longer compiles.
 */
import { NEVER, type Observable } from 'rxjs';
import type {
  AgentRoute,
  AppMode,
  CallDirection,
  Caller,
  CallMode,
  Destination,
  HostContact,
  LogRecord,
  SecondCallMode,
  ServerInitiatedCallType,
} from '../model';
import type { HoldRequest } from './call-state';

/**
 * The closed list of names that may be passed to `isFeatureEnabled`. A misspelt name fails at
 * compile time.
 */
export type HostFeature =
  | 'dualCallWieldingMode'
  | 'callHoldTimer'
  | 'rememberSelectedCallerId'
  | 'destinationSearchMultiFields'
  | 'destinationListMultiFields'
  | 'emailTemplates'
  | 'returnToPreviousStatus'
  | 'aiClassificationNotes'
  | 'languageSelector'
  | 'callNotification';

/**
 * A complete picture of the call bar, handed over in one piece by `updateCallBarState`. Required
 * fields have to be filled even when there is no call.
 */
export interface CallBarState {
  firstCall: {
    caller: Caller;
    direction?: CallDirection;
    isMuted: boolean;
    isOnHold: boolean;
    isOnHoldProcessing: boolean;
    isMuteProcessing: boolean;
    isRecording: boolean;
    mode?: CallMode;
  };
  /**
   * The object itself is required, so its flags need values even without a second call. `mode` and
   * `callId` may be missing.
   */
  secondCall: { isOnHold: boolean; mode?: SecondCallMode; callId?: string; isAnswered: boolean };
  isDiallingNewCaller: boolean;
  isCallRecordingEnabled: boolean;
  isDualCallWieldingEnabled: boolean;
  conferenceParticipants: number;
  time: number;
  prospectiveParticipant?: Destination;
  transferDestination?: Destination;
  chosenPhoneNumber?: string;
  secondCallerNumber?: string;
  appMode?: AppMode;
  serverInitiatedCallType?: ServerInitiatedCallType;
  isOffline: boolean;
  /** What was asked for can no longer be cancelled. */
  isCompleting: boolean;
  isCallHoldTimerEnabled: boolean;
}

export interface HealthEndpoint {
  name: string;
  url: string;
  type: 'HealthyText' | 'JSON';
}

/**
 * Only the chat's id is certain. Whoever shows the notice must cope without a name, initials or
 * text.
 */
export interface ChatNotice {
  chatId: string;
  queue?: string;
  displayName?: string;
  initials?: string;
  text?: string;
}

export interface EmailNotice {
  emailId: string;
  emailAddress?: string;
  subject?: string;
  queueName?: string;
}

/** The agent application's only link to whoever embeds it. */
export interface KessaInteropService {
  /**
   * Pushes the contacts as they change hands, while `getContacts` gives a list at once.
   */
  contacts$: Observable<HostContact[]>;
  language$: Observable<string>;
  /**
   * May also emit undefined, so a listener has to handle a value without an id.
   */
  requestedCallId$: Observable<string | undefined>;
  endCall$: Observable<string>;
  endCallRequested$: Observable<string>;
  selectChat$: Observable<string>;
  toggleRecord$: Observable<boolean>;
  toggleHold$: Observable<HoldRequest>;
  telLinkPhoneNumber$: Observable<string>;
  /**
   * With a payload typed as unknown, listeners here can rely on the moment of the signal but not
   * on its content.
   */
  appQuit$: Observable<unknown>;
  logout$: Observable<unknown>;
  leave$: Observable<unknown>;
  offline$: Observable<unknown>;
  online$: Observable<unknown>;
  isAppWindowResizing$: Observable<boolean>;
  isDeskPhoneMode$: Observable<unknown>;
  showConference$: Observable<unknown>;
  showConferenceSelecting$: Observable<unknown>;
  showTransfer$: Observable<unknown>;
  cancelTransfer$: Observable<unknown>;
  completeTransfer$: Observable<unknown>;
  cancelConference$: Observable<unknown>;
  completeConference$: Observable<unknown>;
  cancelAddMemberToConference$: Observable<unknown>;

  setSessionId(sessionId: string): void;
  registerDiagnosticUrl(endpoint: HealthEndpoint): void;
  finishAuthorization(): void;
  navigate(route: AgentRoute): Promise<unknown>;
  updateCallBarState(state: CallBarState): void;
  /**
   * Both ids are strings, so the compiler does not notice if they are swapped: the host's id comes
   * first.
   */
  linkCallIds(hostCallId: string, callId: string): void;
  setSoapSessionStatus(hasSession: boolean): void;
  setSoapSessionExpired(isExpired: boolean): void;
  /** To be answered on `leave$`. */
  leave(): void;
  /** Asks for a new sign-in with a fresh token. */
  setTokenHasExpired(): void;
  showCca(): void;
  addNewMessageToChat(notice: ChatNotice): void;
  showEmailNotification(notice: EmailNotice): void;
  getContacts(): HostContact[];
  startContactsTracking(destinationKeys: string[]): void;
  stopContactsTracking(): void;
  getPresence(): string;
  isFeatureEnabled(name: HostFeature): boolean;
  logMessage(record: LogRecord): void;
  tidyUp(): void;
}

/**
 * Takes no parameters, yet TypeScript accepts it for methods that have some, so one function
 * serves all the silent methods.
 */
const nothing = () => {};

/**
 * `NEVER` neither emits nor completes. Subscribing is harmless, but code that waits for `leave$`
 * alone would wait forever here, as `leave` does nothing.
 */
export const idleInterop: KessaInteropService = {
  contacts$: NEVER,
  language$: NEVER,
  requestedCallId$: NEVER,
  endCall$: NEVER,
  endCallRequested$: NEVER,
  selectChat$: NEVER,
  toggleRecord$: NEVER,
  toggleHold$: NEVER,
  telLinkPhoneNumber$: NEVER,
  appQuit$: NEVER,
  logout$: NEVER,
  leave$: NEVER,
  offline$: NEVER,
  online$: NEVER,
  isAppWindowResizing$: NEVER,
  isDeskPhoneMode$: NEVER,
  showConference$: NEVER,
  showConferenceSelecting$: NEVER,
  showTransfer$: NEVER,
  cancelTransfer$: NEVER,
  completeTransfer$: NEVER,
  cancelConference$: NEVER,
  completeConference$: NEVER,
  cancelAddMemberToConference$: NEVER,
  setSessionId: nothing,
  registerDiagnosticUrl: nothing,
  finishAuthorization: nothing,
  // Still returns a promise, so callers can await it. It resolves to false at once.
  navigate: async () => false,
  updateCallBarState: nothing,
  linkCallIds: nothing,
  setSoapSessionStatus: nothing,
  setSoapSessionExpired: nothing,
  leave: nothing,
  setTokenHasExpired: nothing,
  showCca: nothing,
  addNewMessageToChat: nothing,
  showEmailNotification: nothing,
  // An empty list rather than undefined lets callers loop over the result without a check.
  getContacts: () => [],
  startContactsTracking: nothing,
  stopContactsTracking: nothing,
  getPresence: () => 'unknown',
  // Every optional feature is off without a host, which is what `selectKessaInterop` falls back
  // on.
  isFeatureEnabled: () => false,
  logMessage: nothing,
  tidyUp: nothing,
};
