import { css } from '@emotion/css';
import { useRef, useState } from 'react';
import { StrellButton } from '#kit/react/button';
import { AgentStatusPresets, ChatTab, type StatusOption } from '../../../model';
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
} from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import { isDispositionValid } from '../../classification';
import { InteractionStatusSwitcher } from '../../status';
import { chatCloseFooterStrings } from './screen.strings';

function selectNextStep(state: RootState, chatId: string) {
  if (selectIsChatClassificationEnabled(state, chatId)) {
    if (selectChatActiveTab(state, chatId) === ChatTab.CONTENT) return 'goToClassification';
    const { settings, dispositionData = {} } = selectChatClassification(state, chatId) ?? {};
    if (settings && !isDispositionValid(settings, dispositionData)) return 'fillInRequiredFields';
  }
  return selectChats(state).length === 1 ? 'closeAndGoAvailable' : 'closeAndGoToNextChat';
}

const actions = css({ position: 'relative', display: 'flex', gap: 2, width: 'fit-content', marginLeft: 'auto' });
const joined = { borderTopRightRadius: 0, borderBottomRightRadius: 0 };

export function ChatCloseFooter({ chatId }: { chatId: string }) {
  const { strings } = useLocalizedStrings(chatCloseFooterStrings);
  const dispatch = useAppDispatch();
  const step = useAppSelector((state) => selectNextStep(state, chatId));
  const isClassified = useAppSelector((state) => selectIsChatClassificationEnabled(state, chatId));
  const isConnectionError = useAppSelector(selectIsConnectionError);
  const [closingIds, setClosingIds] = useState<string[]>([]);
  const endedId = useAppSelector((state) => closingIds.find((id) => !selectChat(state, id)));
  // A colleague may invite the agent into the same chat again.
  if (endedId) setClosingIds(closingIds.filter((id) => id !== endedId));
  const container = useRef<HTMLElement>(null);
  const isClosing = closingIds.includes(chatId);
  const closes = step !== 'goToClassification';

  function close(status: StatusOption) {
    if (isClosing) return;
    setClosingIds([...closingIds, chatId]);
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
