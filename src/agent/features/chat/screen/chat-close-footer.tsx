/*
 * Offers the next step towards the end of a chat and carries it out. The step is worked out anew
 * from the state and sets the button's text, its look and whether it can be pressed. The button
 * and the status menu both close through `close` and so share its guards. From then on the state
 * shows the closing as under way, until the chat is gone and the cleanup holds off presses that
 * come just too late.
 */
import { css } from '@emotion/css';
import { useEffect, useRef } from 'react';
import { StrellButton } from '#kit/react/button';
import { AgentStatusPresets, type ChatEntry, ChatTab, type StatusOption } from '../../../model';
import {
  chatsActions,
  type RootState,
  selectChat,
  selectChatActiveTab,
  selectChatClassification,
  selectChats,
  selectIsChatClassificationEnabled,
  selectIsConnectionError,
  useAppDispatch,
  useAppSelector,
  useAppStore,
} from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import { isDispositionValid } from '../../classification';
import { InteractionStatusSwitcher } from '../../status';
import { isLatePress, refuseLatePresses } from '../late-press';
import { useChat } from '../use-chat';
import { chatCloseFooterStrings } from './screen.strings';

/**
 * The order counts: with classification on, the agent is first led from the conversation to the
 * form, then held there while required fields are unfilled. Only after that does the number of
 * chats matter.
 */
function selectNextStep(state: RootState, chatId: string) {
  if (selectIsChatClassificationEnabled(state, chatId)) {
    if (selectChatActiveTab(state, chatId) === ChatTab.CONTENT) return 'goToClassification';
    const { settings, dispositionData = {} } = selectChatClassification(state, chatId) ?? {};
    if (settings && !isDispositionValid(settings, dispositionData)) return 'fillInRequiredFields';
  }
  // The chat being closed is still counted, so 1 means that none is left afterwards.
  return selectChats(state).length === 1 ? 'closeAndGoAvailable' : 'closeAndGoToNextChat';
}

/**
 * Read from the store, not kept in the component, so the button is still busy when the agent
 * leaves this view and comes back.
 */
const isBeingClosed = ({ chatContent, classification }: ChatEntry) =>
  classification.saveClassificationRequest.isLoading || chatContent.agentEnded;

const actions = css({ position: 'relative', display: 'flex', gap: 2, width: 'fit-content', marginLeft: 'auto' });
/**
 * Squares off the side where the status menu adjoins the button.
 */
const joined = { borderTopRightRadius: 0, borderBottomRightRadius: 0 };

export function ChatCloseFooter({ chatId }: { chatId: string }) {
  const { strings } = useLocalizedStrings(chatCloseFooterStrings);
  const dispatch = useAppDispatch();
  const step = useAppSelector((state) => selectNextStep(state, chatId));
  const isClassified = useAppSelector((state) => selectIsChatClassificationEnabled(state, chatId));
  const isConnectionError = useAppSelector(selectIsConnectionError);
  const isClosing = useChat(chatId, isBeingClosed);
  const container = useRef<HTMLElement>(null);
  // A ref, as the cleanup needs the latest value and a change shouldn't redraw. It stays 0 if
  // nothing was closed here; the time since the page began then counts as the closing time.
  const closedAt = useRef(0);
  const { getState } = useAppStore();
  const closes = step !== 'goToClassification';

  // The cleanup runs when the footer goes away or gets another chat. If the old chat is still in
  // the store, the agent has merely looked elsewhere and no press is refused. The state is read at
  // that moment, since a value from the last render would still contain the chat.
  useEffect(
    () => () => {
      if (!selectChat(getState(), chatId)) refuseLatePresses(performance.now() - closedAt.current);
    },
    [chatId, getState],
  );

  // The first guard stops a second press on the same chat, the second one a press meant for the
  // chat before.
  function close(status: StatusOption) {
    if (isClosing || isLatePress()) return;
    closedAt.current = performance.now();
    // With classification on, the request is to save it; otherwise the chat is ended directly. The
    // status to go to travels along in both cases.
    const ask = isClassified ? chatsActions.saveDispositionRequested : chatsActions.agentEndsChat;
    dispatch(ask({ chatId, status }));
  }

  return (
    <section
      ref={container}
      id="chat-classification-footer"
      className={actions}
      aria-label={strings.interactionActions}
    >
      <StrellButton
        qaIdentifier="close-chat-button"
        type={closes ? 'primary' : 'secondary'}
        text={strings[step]}
        loading={isClosing}
        disabled={step === 'fillInRequiredFields' || (closes && isConnectionError)}
        buttonStyles={step === 'closeAndGoAvailable' ? joined : undefined}
        // The second click of a double click would close the next chat.
        onClick={({ detail: clicks }) => {
          // A press by keyboard has a count of 0 and passes, as does a first click with 1.
          if (clicks > 1) return;
          if (closes) close(AgentStatusPresets.AVAILABLE);
          else dispatch(chatsActions.setActiveTab({ chatId, tab: ChatTab.CLASSIFICATION }));
        }}
      />
      {step === 'closeAndGoAvailable' && (
        <div id="status-selector-container">
          <InteractionStatusSwitcher
            setStatusAndSaveState={close}
            canSwitch={!isConnectionError}
            container={container}
            positionOverride="absolute"
            isLastInGroup
          />
        </div>
      )}
    </section>
  );
}
