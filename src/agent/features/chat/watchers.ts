/*
 * Ties the chat actions to the workers that carry them out. Workers answer with further actions,
 * so one event runs through several entries: addChat starts the fetch of the contact details,
 * their success starts the fetch of the history, and the end of a save leads on to the ending of
 * the chat. The workers share nothing but the store and these actions.
 */
import type { Action, ActionCreatorWithPayload, PayloadAction } from '@reduxjs/toolkit';
import { call, race, take } from 'typed-redux-saga';
import { chatsActions as actions, agentStatusActions, every, latest, signalRStatusActions } from '../../state';
import * as arrival from './workers/arrival';
import { catchUpWithChat, catchUpWithChats } from './workers/catching-up';
import { loadChatClassification, loadMissingClassification, saveChatDispositionData } from './workers/classification';
import { endAfterClassification, endChatSession, leaveAfterLastChat, setConcurrentChats } from './workers/ending';
import { notifyOfMessage } from './workers/notices';
import {
  fetchParticipantsForChat,
  handleLeave,
  inviteAgentToChat,
  meetStranger,
  noteInvitation,
} from './workers/participants';
import { sendMessage, startTyping, stopTyping, stopTypingAfterPause } from './workers/sending';

/** A new action cancels the worker that still runs for the same chat, and leaves those of the others alone. */
function latestOfChat<Payload extends string | { chatId: string }>(
  on: ActionCreatorWithPayload<Payload, string>,
  worker: (action: PayloadAction<Payload>) => unknown,
) {
  // The payload is either the bare chat id or an object that holds it, and both must give the same
  // key for the comparison below.
  const chatOf = (payload: string | { chatId: string }) => (typeof payload === 'string' ? payload : payload.chatId);
  return every(on, (action) => {
    // The type guard comes first because the payload of some other action may have no chat id to
    // compare.
    const isNext = (next: Action) => on.match(next) && chatOf(next.payload) === chatOf(action.payload);
    // A race cancels the loser. If chat A gets the action twice, the second ends the first worker
    // of A, while a worker for chat B goes on waiting for an action of its own.
    return race([call(worker, action), take(isNext)]);
  });
}

/**
 * One action may stand in several entries, and their workers must not count on each other's
 * results. Both history workers hear the same success, and each returns unless the chat is of its
 * type. The entry for updateChatDuration is a loop, since tickDuration puts the very action that
 * started it.
 */
export const chatWatchers = [
  every([actions.addChat, actions.messageReceivedToChat], arrival.switchToBusyChatting),
  every(agentStatusActions.setAgentStatus, arrival.returnToOpenChats),
  every(actions.addChat, arrival.fetchChatContactDetails),
  every(actions.addChat, arrival.getPreDefinedMessages),
  every(actions.addChat, fetchParticipantsForChat),
  every(actions.addChat, arrival.fetchScreenPopuInfo),
  every(actions.addChat, loadChatClassification),
  every(actions.addChat, arrival.startDuration),
  every(actions.addChat, arrival.getChatContext),
  every(actions.setContactDetailsSucceeded, arrival.getChatHistory),
  every(actions.setContactDetailsSucceeded, arrival.getSmsHistory),
  every(actions.setScreenPopSucceeded, arrival.showScreenPop),
  every(actions.updateChatDuration, arrival.tickDuration),

  latest(signalRStatusActions.clientRegistered, catchUpWithChats),
  every(actions.chatOfferedAgain, ({ payload }) => catchUpWithChat(payload)),
  every(actions.messageReceivedToChat, notifyOfMessage),
  every(actions.messageReceivedToChat, meetStranger),
  every(actions.sendMessageToChat, sendMessage),
  every(actions.sendAgentIsTypingRequested, startTyping),
  latestOfChat(actions.sendAgentIsTypingRequested, stopTypingAfterPause),
  every(actions.sendAgentStoppedTypingRequested, stopTyping),

  every(actions.someoneLeftChat, handleLeave),
  every(actions.inviteAgentToChat, inviteAgentToChat),
  every(actions.inviteAgentToChatFinished, noteInvitation),
  latestOfChat(actions.inviteAgentToChatFinished, fetchParticipantsForChat),

  latestOfChat(actions.setActiveTab, loadMissingClassification),
  every(actions.saveDispositionRequested, saveChatDispositionData),
  every([actions.saveDispositionSucceeded, actions.saveDispositionFailed], endAfterClassification),
  every(actions.agentEndsChat, endChatSession),
  every([actions.setEndChatSucceeded, actions.setEndChatNoRecordFound, actions.setEndChatFailed], leaveAfterLastChat),
  latest(actions.setConcurrentChats, setConcurrentChats),
];
