/*
 * Tells the agent of incoming calls and chat messages. A notice becomes a browser notification or,
 * for chats in the mode 'mirrow', a message to the host; call notices are skipped in that mode.
 * The browser's permission is requested before each notification, and as the answer may be slow, a
 * notice can carry a check that is run against the store afterwards.
 */
import { call, select } from 'typed-redux-saga';
import { type AppMode, appLogger, type Caller, createLocalizedStrings, getStoredLanguage } from '../model';
import {
  getStore,
  type RootState,
  selectFirstCaller,
  selectFirstCallId,
  selectIsCallNotificationEnabled,
  selectIsIncomingCall,
  selectIsMirrowMode,
  selectLanguage,
} from '../state';
import { hostInteropBridge } from './bridge';
import { interactionNotificationTexts } from './desktop-notifications.strings';

/**
 * The values double as keys of `interactionNotificationTexts`, so a value and its key there must
 * change together.
 */
export enum IncomingInteractionKind {
  IncomingCall = 'incomingCall',
  ScheduledDialoutCall = 'scheduledDialoutCall',
  CallbackCall = 'callbackCall',
}

interface DesktopNotification {
  notificationData: { customerName?: string; message: string; lang?: string };
  playSound?: boolean;
  clickHandler?: () => void;
  /** Asked once the user has allowed notices, which may take longer than a caller waits. */
  isCurrent?: (state: RootState) => boolean;
}

/** A notice of the page itself, for when no host shows one. */
export async function showDesktopNotification(notice: DesktopNotification) {
  // The `in` check comes first because naming `Notification` where it does not exist would throw.
  // An unanswered or dismissed question also ends here, as only 'granted' passes.
  if (!('Notification' in window) || (await Notification.requestPermission()) !== 'granted') return;
  const { notificationData, playSound, clickHandler, isCurrent } = notice;
  // Read after the wait for permission, so that `isCurrent` judges the state of this moment and
  // not that of the call.
  const state = getStore()?.getState();
  // A notice with a check is dropped if there is no store to check against; one without a check is
  // shown regardless.
  if (isCurrent && !(state && isCurrent(state))) return;
  const { customerName = '', message: body, lang } = notificationData;
  const notification = new Notification(customerName, { icon: '', body, lang, silent: true });
  notification.onclick = () => {
    window.focus();
    notification.close();
    clickHandler?.();
  };
  if (!playSound) return;
  // Browsers may refuse to play sound, and `play` then rejects. Nothing awaits this promise, so
  // the error has to be caught here.
  new Audio('sounds/new-message.wav').play().catch((error) => {
    appLogger.error({ logContext: 'Error Handling', message: String(error) });
  });
}

/**
 * Null, undefined and an empty queue all give the text alone, without a leading line break.
 */
export const belowQueue = (queue: string | null | undefined, text: string) => (queue ? `${queue}\n${text}` : text);

function titleOf({ name = '', number = '' }: Caller): string {
  // Keeps letters and digits of any script, so that a number given as the name in another notation
  // is not shown twice. If name and number are both missing, the title is empty.
  const bare = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '');
  return bare(name) === bare(number) ? name : [name, number].filter(Boolean).join(' • ');
}

export function notifyIncomingInteraction(
  kind: IncomingInteractionKind,
  caller: Caller,
  lang?: string,
  isCurrent?: DesktopNotification['isCurrent'],
) {
  const message = belowQueue(caller.queue, createLocalizedStrings(interactionNotificationTexts, lang)[kind]);
  return showDesktopNotification({ notificationData: { customerName: titleOf(caller), message, lang }, isCurrent });
}

/** Ends only when the user has answered the browser's question for permission: fork it. */
export function* notifyIncomingCall(kind: IncomingInteractionKind) {
  if ((yield* select(selectIsMirrowMode)) || !(yield* select(selectIsCallNotificationEnabled))) return;
  const caller = yield* select(selectFirstCaller);
  // Holds on to the id of the call that rang at the start. If another call is ringing by the time
  // permission is given, the ids differ and the outdated notice is not shown.
  const isRinging = (state: RootState) => selectIsIncomingCall(state) && selectFirstCallId(state) === caller.callId;
  yield* call(notifyIncomingInteraction, kind, caller, yield* select(selectLanguage), isRinging);
}

export function getInitials(name?: string): string {
  // 'pieter de wit' gives 'pieter' and, as the last of the others, 'wit', hence 'PW'. A single
  // word has no others and gives one letter; a missing name gives an empty string.
  const [first = '', ...others] = name?.split(' ') ?? [];
  return [first, others.at(-1) ?? ''].map(([letter = '']) => letter.toUpperCase()).join('');
}

interface ChatMessageNotice {
  mode: AppMode | undefined;
  chatId: string;
  displayName?: string;
  userId?: string;
  queue?: string;
  text?: string;
  sender?: string;
  clickHandler?: () => void;
  isCurrent?: DesktopNotification['isCurrent'];
}

export async function notifyChatMessage({
  mode,
  chatId,
  displayName,
  userId,
  queue,
  text,
  sender,
  clickHandler,
  isCurrent,
}: ChatMessageNotice) {
  try {
    const lang = getStoredLanguage();
    // An empty display name counts as missing too, so the user id takes its place.
    const customerName = displayName || userId;
    const said = sender && text ? `${sender}: ${text}` : text;
    const message = said || createLocalizedStrings(interactionNotificationTexts, lang).incomingChat;
    // The host gets the queue as a separate value, so it is not put into the message as it is for
    // the browser. Initials come from the display name alone and are empty for a visitor known
    // only by id.
    if (mode === 'mirrow')
      hostInteropBridge.sendChatNotification(chatId, queue, customerName, getInitials(displayName), message);
    else
      await showDesktopNotification({
        notificationData: { customerName, message: belowQueue(queue, message), lang },
        clickHandler,
        isCurrent,
      });
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Failed to show chat notification', contents: error });
  }
}
