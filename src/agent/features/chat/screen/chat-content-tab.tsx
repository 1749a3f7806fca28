/*
 * Shows the selected chat's conversation with the composer beneath it, both given the same ref to
 * the text input. Once the customer has left, the composer is gone and the conversation remains.
 */
import { css } from '@emotion/css';
import { colours, ErrorBoundary } from '../../../ui';
import { ChatComposer, type ChatTextInputRef } from '../composer/chat-composer';
import { ChatConversationView } from '../conversation/conversation-view';
import { middleColumn, threeColumns } from '../layout.styles';
import { useChat, useSelectedChatId } from '../use-chat';

/**
 * The conversation takes the height that the composer leaves and may shrink to 0, so it can scroll
 * instead of pushing the composer out. A size container takes no height from its content, hence
 * the explicit 100%.
 */
const tab = css(threeColumns, {
  gridTemplateRows: 'minmax(0, 1fr) min-content',
  height: '100%',
  containerType: 'size',
  background: colours.background.defaultPage,
});
const composerArea = css(middleColumn, { paddingBottom: 12 });

export function ChatContentTab({ chatTextInputRef }: { chatTextInputRef: ChatTextInputRef }) {
  const chatId = useSelectedChatId();
  const hasCustomerLeft = useChat(chatId, ({ chatContent }) => Boolean(chatContent.userLeftTime));
  // Stands after the hooks, which must run in the same order on each render.
  if (!chatId) return null;
  // The key gives each chat a fresh conversation, so an error in one doesn't stay on the page for
  // the next. The composer has no key here and takes the new id as a changed prop.
  return (
    <div
      id="content-tabpanel"
      className={tab}
      role="tabpanel"
      aria-labelledby="content-tab"
      data-qa-selected-id={chatId}
    >
      <ErrorBoundary key={chatId}>
        <ChatConversationView chatId={chatId} chatTextInputRef={chatTextInputRef} />
      </ErrorBoundary>
      {!hasCustomerLeft && (
        <div className={composerArea}>
          <ChatComposer chatId={chatId} chatTextInputRef={chatTextInputRef} />
        </div>
      )}
    </div>
  );
}
