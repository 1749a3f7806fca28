/*
 * Loads the classification form of a chat and saves what the agent filled in. The settings are
 * asked for when the chat is added and again when its classification tab is opened, and both ways
 * end in the same loader. Saving always ends in a succeeded or a failed action with the same
 * payload, and the ending of the chat takes over from there.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { sendUntilTaken } from '../../../backend';
import {
  appLogger,
  type ChatContent,
  ChatTab,
  type DispositionData,
  prepareDisposition,
  requireSessionId,
} from '../../../model';
import {
  chatsActions as actions,
  type ChatEnding,
  classificationActions,
  selectChatClassification,
  selectChatQueue,
  selectHasChats,
  selectQueues,
} from '../../../state';
import { applyAutoFlagToSupervisor, getClassification, saveClassification } from '../../classification';
import { selectUnsentIds } from './sending';

/** Until they come or are refused, or the chat is gone. */
function* loadSettings(chatId: string) {
  // False both when the settings are there and when the chat has no classification any more, so
  // either one stops the tries.
  function* isMissing() {
    const classification = yield* select(selectChatClassification, chatId);
    return !!classification && !classification.settings;
  }
  function* load() {
    // Looked up anew at each try, since the queues may load later than the chat. If none has this
    // name, the id is undefined and the name goes alone.
    const queueName = yield* select(selectChatQueue, chatId);
    const queueId = (yield* select(selectQueues)).find(({ name }) => name === queueName)?.id;
    const { chat: classificationSettings } = yield* call(getClassification, { queueId, queueName });
    // A second answer would empty the form.
    if (yield* isMissing()) yield* put(actions.setChatClassificationSettings({ chatId, classificationSettings }));
  }
  yield* sendUntilTaken(load, { isWanted: isMissing });
}

export function* loadChatClassification({ payload: { id } }: PayloadAction<ChatContent>) {
  yield* loadSettings(id);
}

export function* loadMissingClassification({ payload }: PayloadAction<{ chatId: string; tab: ChatTab }>) {
  // Opening the tab gives a load that was refused earlier another chance. With the settings in
  // place nothing is wanted.
  if (payload.tab === ChatTab.CLASSIFICATION) yield* loadSettings(payload.chatId);
}

/**
 * Only null and undefined are replaced. An empty text or a false that is already there stays.
 */
function fillChatDisposition(data: DispositionData): DispositionData {
  return {
    flagToSupervisorReason: data.flagToSupervisorReason ?? '',
    callerType: data.callerType ?? '',
    claimNumber: data.claimNumber ?? '',
    accountNumber: data.accountNumber ?? '',
    providerNumber: data.providerNumber ?? '',
    mainSubject: data.mainSubject ?? '',
    subSubject: data.subSubject ?? '',
    subSubjectDetail: data.subSubjectDetail ?? '',
    notes: data.notes ?? '',
    resolution: data.resolution ?? '',
    flagToSupervisor: data.flagToSupervisor ?? false,
    flagToSystemAdmin: data.flagToSystemAdmin ?? false,
    flagToSystemAdminReason: data.flagToSystemAdminReason ?? false,
  };
}

export function* saveChatDispositionData({ payload: { chatId, status } }: PayloadAction<ChatEnding>) {
  // Taken before the save, so that the success and the failure report the same messages as unsent,
  // whatever changes while the request runs.
  const payload = { chatId, status, unsentIds: yield* select(selectUnsentIds, chatId) };
  const hadChats = yield* select(selectHasChats);
  try {
    const sessionId = requireSessionId();
    const classification = yield* select(selectChatClassification, chatId);
    // A chat without a classification has nothing to save and counts as saved, so that it can
    // still be ended.
    let isSaved = true;
    if (classification) {
      const { settings } = classification;
      const filled = fillChatDisposition(prepareDisposition(classification.dispositionData, settings?.callerTypes));
      // Comes after the filling, so the automatic flag works on a complete record and its result
      // is what gets saved.
      const dispositionData = applyAutoFlagToSupervisor(filled, settings);
      isSaved = yield* saveClassification({ channel: 'chat', id: chatId, sessionId, dispositionData });
    }
    yield* put(isSaved ? actions.saveDispositionSucceeded(payload) : actions.saveDispositionFailed(payload));
  } catch (error) {
    appLogger.error({ logContext: 'Classification', message: 'Error in saveChatDispositionData', contents: error });
    // A thrown error ends like a refused save. Without this action the ending would wait for an
    // outcome that never comes.
    yield* put(actions.saveDispositionFailed(payload));
  }
  // Goes by the chats there were before the save, because the actions above may already have ended
  // this one.
  if (!hadChats) yield* put(classificationActions.clearDispositionData());
}
