/*
 * Links the agent application to a host through one shared object. Host events flow inwards, from
 * the host's observables to a set of callbacks, and plain method calls flow outwards to whichever
 * host service is held at the moment. Before `initialize`, and again after `release`, that service
 * is `idleInterop`, so outgoing calls have a target at any time and need no check for a missing
 * host. `initialize` may be repeated, because it first releases the earlier link.
 */
import { Subscription } from 'rxjs';
import { appLogger, type HostContact, type LogRecord } from '../model';
import {
  type CallBarState,
  type EmailNotice,
  type HealthEndpoint,
  type HoldRequest,
  idleInterop,
  type KessaInteropService,
} from '../state';

/** What the host's events lead to. */
export interface InteropCallbacks {
  setLanguage(tag: string): void;
  setMirrowMode(): void;
  showConference(): void;
  showConferenceSelect(): void;
  cancelConference(): void;
  cancelAddMemberToConference(): void;
  completeAddMemberToConference(): void;
  completeConference(): void;
  showTransfer(): void;
  cancelTransfer(): void;
  completeTransfer(): void;
  /**
   * `isUpdate` is true for a list the host pushed through `contacts$` and false for one fetched by
   * `getMirrowContacts`.
   */
  setMirrowContacts(contacts: HostContact[], isUpdate: boolean): void;
  setMirrowStatus(presence: string): void;
  toggleRecord(isRecording: boolean): void;
  toggleHold(request: HoldRequest): void;
  logout(): void;
  setHasNoSoapSession(): void;
  setRequestedCallId(hostCallId: string | undefined): void;
  selectChat(chatId: string): void;
  endCallFromMirrow(callId: string): void;
  endCallRequested(callId: string): void;
  setMirrowDeskphone(isDeskPhone: boolean): void;
  openTelLink(phoneNumber: string): void;
  showNoInternetConnectionError(): void;
  hideNoInternetConnectionError(): void;
  tidyUp(): void;
}

const logInfo = (message: string) => appLogger.info({ logContext: 'Comms Channel', message });

/**
 * Most callbacks are handed over as bare functions, so `on` is not their `this` when they run. An
 * implementation that needs its own object must bind its methods or use arrow functions.
 */
function subscribe(host: KessaInteropService, on: InteropCallbacks): Subscription[] {
  return [
    host.contacts$.subscribe((contacts) => on.setMirrowContacts(contacts, true)),
    host.appQuit$.subscribe(on.tidyUp),
    host.logout$.subscribe(on.logout),
    host.language$.subscribe(on.setLanguage),
    host.requestedCallId$.subscribe(on.setRequestedCallId),
    host.endCall$.subscribe(on.endCallFromMirrow),
    host.endCallRequested$.subscribe(on.endCallRequested),
    host.selectChat$.subscribe(on.selectChat),
    host.cancelAddMemberToConference$.subscribe(on.cancelAddMemberToConference),
    host.cancelTransfer$.subscribe(on.cancelTransfer),
    host.completeTransfer$.subscribe(on.completeTransfer),
    host.cancelConference$.subscribe(on.cancelConference),
    host.completeConference$.subscribe(on.completeConference),
    host.toggleRecord$.subscribe(on.toggleRecord),
    host.toggleHold$.subscribe(on.toggleHold),
    host.isDeskPhoneMode$.subscribe(() => on.setMirrowDeskphone(true)),
    host.showConference$.subscribe(on.showConference),
    host.showConferenceSelecting$.subscribe(on.showConferenceSelect),
    host.showTransfer$.subscribe(on.showTransfer),
    host.telLinkPhoneNumber$.subscribe(on.openTelLink),
    host.offline$.subscribe(on.showNoInternetConnectionError),
    host.online$.subscribe(on.hideNoInternetConnectionError),
  ];
}

/** The agent application's side of the link to its host. */
export class HostInteropBridge {
  /**
   * Never undefined, which is why the sending methods below call it without a check.
   */
  private host = idleInterop;
  /**
   * Undefined before `initialize`, after `release`, and when `initialize` was given none.
   */
  private callbacks?: InteropCallbacks;
  private subscriptions = new Subscription();

  /** Without callbacks, the host's events change nothing. */
  initialize(host: KessaInteropService, callbacks?: InteropCallbacks): void {
    // Has to come before the two assignments, since it resets both fields. Without it, a second
    // `initialize` would leave the earlier subscriptions running beside the new ones.
    this.release();
    this.host = host;
    this.callbacks = callbacks;
    if (callbacks) {
      // Both calls come before the subscriptions, so a host stream that emits as soon as it is
      // subscribed to finds the mode already set.
      callbacks.setHasNoSoapSession();
      callbacks.setMirrowMode();
      for (const subscription of subscribe(host, callbacks)) this.subscriptions.add(subscription);
    }
    appLogger.setLogLevels(['debug', 'error', 'info']);
    // The arrow function reads `this.host` for each record, so the transport follows a change of
    // host instead of holding on to the first one.
    appLogger.addTransport('kessa-client', (record) => this.sendLoggerMessage(record));
    // Logged after the transport has been added, so that this record can reach the host too.
    logInfo('Initialized');
  }

  /**
   * Cuts the link on this side only: it does not call `leave` on the host.
   */
  release(): void {
    this.subscriptions.unsubscribe();
    // A closed Subscription at once unsubscribes whatever is added to it, so the next `initialize`
    // needs a new one.
    this.subscriptions = new Subscription();
    this.host = idleInterop;
    this.callbacks = undefined;
  }

  /**
   * Returns nothing: the list arrives through the callback. Without callbacks the optional call
   * also skips its argument, so the host is not asked at all.
   */
  getMirrowContacts(): void {
    this.callbacks?.setMirrowContacts(this.host.getContacts(), false);
  }

  getMirrowStatus(): void {
    this.callbacks?.setMirrowStatus(this.host.getPresence());
  }

  startListeningMirrowContacts(destinationKeys: string[]): void {
    logInfo('Start Varn contacts tracking');
    this.host.startContactsTracking(destinationKeys);
  }

  stopListeningMirrowContacts(): void {
    logInfo('Stop Varn contacts tracking');
    this.host.stopContactsTracking();
  }

  sendHasSoapSession(hasSession: boolean): void {
    logInfo('Sending soap session status');
    this.host.setSoapSessionStatus(hasSession);
  }

  sendHasSoapSessionExpired(isExpired: boolean): void {
    logInfo('Sending soap session expired message');
    this.host.setSoapSessionExpired(isExpired);
  }

  sendMirrowTokenRefreshRequest(): void {
    this.host.setTokenHasExpired();
  }

  sendSessionId(sessionId: string): void {
    this.host.setSessionId(sessionId);
  }

  /**
   * Can be called many times with the same pair, because the ringing loop in `pushCallBarData`
   * sends it in each round.
   */
  sendCallIdToDesktop(requestedCallId: string, callId: string): void {
    this.host.linkCallIds(requestedCallId, callId);
  }

  sendChatNotification(chatId: string, queue?: string, displayName?: string, initials?: string, text?: string): void {
    this.host.addNewMessageToChat({ chatId, queue, displayName, initials, text });
  }

  showEmailNotification(notice: EmailNotice): void {
    this.host.showEmailNotification(notice);
  }

  showCca(): void {
    this.host.showCca();
  }

  updateCallBarState(state: CallBarState): void {
    this.host.updateCallBarState(state);
  }

  /**
   * Must not log anything itself: the record would come back here through the transport added in
   * `initialize`.
   */
  sendLoggerMessage(record: LogRecord): void {
    this.host.logMessage(record);
  }

  registerDiagnosticUrl(endpoint: HealthEndpoint): void {
    this.host.registerDiagnosticUrl(endpoint);
  }

  leave(): void {
    this.host.leave();
  }
}

/**
 * The sagas and notices import this instance directly, so initializing it once serves them all.
 */
export const hostInteropBridge = new HostInteropBridge();
