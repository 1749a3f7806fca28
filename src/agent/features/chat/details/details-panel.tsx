import { css, cx } from '@emotion/css';
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { chatsActions, useAppDispatch } from '../../../state';
import { colours, ErrorBoundary, ScrollArea, subtleBorder } from '../../../ui';
import { narrowWindow } from '../layout.styles';
import { useChat, useSelectedChatId } from '../use-chat';
import { addAgentButtonId, ChatContactDetails } from './contact-details';
import { InviteAgentPanel } from './invite-agent-panel';

const panel = css({
  gridArea: 'details',
  minHeight: 0,
  padding: 16,
  borderLeft: subtleBorder,
  background: colours.background.disabled,
  [narrowWindow]: { display: 'none' },
});
const card = cx('strell-card', css({ padding: 0 }));
const fullHeight = css({ height: '100%', overflow: 'hidden' });

function DetailsOrInvitation({ chatId }: { chatId: string }) {
  const dispatch = useAppDispatch();
  const contact = useChat(chatId, ({ contactDetails }) => contactDetails.value);
  const [mode, setMode] = useState<'DETAILS' | 'ADD_AGENT'>('DETAILS');

  function openAgentList() {
    dispatch(chatsActions.openAgentList());
    setMode('ADD_AGENT');
  }

  function toDetails() {
    flushSync(() => setMode('DETAILS'));
    document.getElementById(addAgentButtonId)?.focus();
  }

  if (mode === 'ADD_AGENT') {
    return (
      <aside id="agents-list" className={cx(card, fullHeight)}>
        <InviteAgentPanel selectedChatId={chatId} toDetails={toDetails} />
      </aside>
    );
  }
  if (!contact) return null;
  return (
    <ScrollArea scrollableContentId="chat-details">
      <aside id="chat-details" className={card}>
        <ChatContactDetails selectedChatId={chatId} contact={contact} openAgentList={openAgentList} />
      </aside>
    </ScrollArea>
  );
}

export function ChatDetailsPanel() {
  const chatId = useSelectedChatId();
  return (
    <div className={panel}>
      <ErrorBoundary key={chatId}>{chatId && <DetailsOrInvitation chatId={chatId} />}</ErrorBoundary>
    </div>
  );
}
