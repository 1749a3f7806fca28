import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { ChatSessionApi, ErrorResponse } from '../../../backend';
import { navigateTo, showToastMessage } from '../../../host';
import {
  AgentRoute,
  AgentStatusPresets,
  appLogger,
  BackendErrorCode,
  ConcurrentChats,
  requireSessionId,
} from '../../../model';
import {
  chatsActions as actions,
  agentStatusActions,
  type ChatEnding,
  selectAgentInfo,
  selectHasChats,
  toAgentStatusPayload,
} from '../../../state';
import { waitForEarlierLines } from './sending';

const logContext = 'Chat Management';

export function* endAfterClassification({ payload }: PayloadAction<ChatEnding>) {
  yield* put(actions.agentEndsChat(payload));
}

export function* endChatSession({ payload }: PayloadAction<ChatEnding>) {
  try {
    yield* waitForEarlierLines(payload.chatId);
    const { name } = yield* select(selectAgentInfo);
    yield* call(ChatSessionApi.endChatSession, payload.chatId, requireSessionId(), name);
    yield* put(actions.setEndChatSucceeded(payload));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in endChatSession', contents: error });
    if (error instanceof ErrorResponse && error.code === BackendErrorCode.RECORD_NOT_FOUND) {
      yield* put(actions.setEndChatNoRecordFound(payload));
    } else {
      yield* showToastMessage('chatEndNotSaved', { type: 'red' });
      yield* put(actions.setEndChatFailed(payload));
    }
  }
}

export function* leaveAfterLastChat({ payload: { status = AgentStatusPresets.AVAILABLE } }: PayloadAction<ChatEnding>) {
  if (yield* select(selectHasChats)) return;
  yield* put(actions.setConcurrentChats());
  yield* call(navigateTo, AgentRoute.Statistics);
  // A chat that arrives just now keeps the agent chatting.
  if (yield* select(selectHasChats)) yield* call(navigateTo, AgentRoute.ChatView);
  else yield* put(agentStatusActions.setAgentStatus(toAgentStatusPayload(status)));
}

export function* setConcurrentChats({ payload: value }: PayloadAction<ConcurrentChats | undefined>) {
  try {
    yield* call(ChatSessionApi.setConcurrentChatSessions, requireSessionId(), value);
    yield* put(actions.setConcurrentChatsSucceeded(value));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in setConcurrentChats', contents: error });
    yield* showToastMessage(value === ConcurrentChats.Stopped ? 'stopNewChatFailed' : 'allowNewChatFailed', {
      type: 'red',
    });
    yield* put(actions.setConcurrentChatsFailed());
  }
}
