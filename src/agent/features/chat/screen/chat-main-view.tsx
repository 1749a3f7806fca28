/*
 * Lays out the screen of the selected chat: tabs on top, the conversation or the classification
 * form below, the footer with the closing button, and the details at the side. The active tab in
 * the store decides which of the two panels is drawn; the other isn't on the page at all. Without
 * a selected chat just the details panel is rendered. The ref to the text input is made here
 * because tabs and conversation are siblings and both need it.
 */
import { css, cx } from '@emotion/css';
import { useRef } from 'react';
import { ChatTab } from '../../../model';
import { chatsActions, useAppDispatch } from '../../../state';
import {
  CircleLoader,
  colours,
  ErrorBoundary,
  FocusTargetId,
  layoutWidths,
  subtleBorder,
  useLocalizedStrings,
} from '../../../ui';
import { ClassificationForm } from '../../classification';
import { ChatDetailsPanel } from '../details/details-panel';
import { middleColumn, narrowWindow, threeColumns } from '../layout.styles';
import { useChat, useSelectedChatId } from '../use-chat';
import { ChatCloseFooter } from './chat-close-footer';
import { ChatContentTab } from './chat-content-tab';
import { ChatNavigation } from './chat-navigation';
import { chatMainViewStrings } from './screen.strings';

/**
 * Tabs span both columns, and the details run down beside content and footer. The middle row may
 * shrink to 0, so its content scrolls while the 48px and 60px rows keep their height. A narrow
 * window has one column and no area for details.
 */
const view = css({
  display: 'grid',
  gridTemplate: '"tabs tabs" 48px "content details" minmax(0, 1fr) "footer details" 60px / minmax(0, 1fr) 332px',
  height: '100%',
  [narrowWindow]: { gridTemplate: '"tabs" 48px "content" minmax(0, 1fr) "footer" 60px / minmax(0, 1fr)' },
});
const bar = { background: colours.background.defaultComponent };
const header = css(bar, { gridArea: 'tabs', borderBottom: subtleBorder });
const content = css({ gridArea: 'content', minHeight: 0, background: colours.background.defaultPage });
const centred = css({ display: 'grid', placeItems: 'center' });
/**
 * Uses the columns of the conversation, so the closing button ends where the composer does. The
 * rule for children puts whatever the footer holds into the middle one.
 */
const footer = css(bar, threeColumns, {
  gridArea: 'footer',
  alignItems: 'center',
  borderTop: subtleBorder,
  '& > *': middleColumn,
});
/**
 * Lines the footer up with the form instead. The doubled selector outweighs the columns set in
 * `footer`, including those for a narrow window.
 */
const belowForm = css({
  '&&': { gridTemplateColumns: `minmax(48px, 1fr) minmax(0, ${layoutWidths.contentColumnMaxWidth}) minmax(48px, 1fr)` },
});

/**
 * Until the settings arrive there is no form to draw, so a centred loader fills the panel. Edits
 * go straight to the store under this chat's id and come back as `dispositionData`, which is why a
 * half filled form survives a change of tab.
 */
function ChatClassificationTab({ chatId }: { chatId: string }) {
  const dispatch = useAppDispatch();
  const { settings, dispositionData = {} } = useChat(chatId, ({ classification }) => classification) ?? {};
  return (
    <div
      id="classification-tabpanel"
      className={cx(content, !settings && centred)}
      role="tabpanel"
      aria-labelledby="classification-tab"
    >
      {settings ? (
        <ErrorBoundary>
          <ClassificationForm
            settings={settings}
            dispositionData={dispositionData}
            updateDispositionData={(data) => dispatch(chatsActions.updateDisposition({ chatId, data }))}
          />
        </ErrorBoundary>
      ) : (
        <CircleLoader size="32" />
      )}
    </div>
  );
}

export function ChatMainView() {
  const { strings } = useLocalizedStrings(chatMainViewStrings);
  const chatTextInputRef = useRef<HTMLTextAreaElement>(null);
  const chatId = useSelectedChatId();
  // Undefined without a chat, which counts as not classifying.
  const isClassifying = useChat(chatId, ({ chatContent }) => chatContent.activeTab === ChatTab.CLASSIFICATION);

  // The keys by chat start the tabs and the form afresh, so neither an error nor local state
  // passes from one customer to the next. The footer has no key; its effect watches the chat id
  // itself.
  return (
    <main className={view}>
      {chatId && (
        <>
          <nav id={FocusTargetId.ChatNavigationWrapper} className={header} aria-label={strings.chatDetails}>
            <ErrorBoundary key={chatId}>
              <ChatNavigation chatTextInputRef={chatTextInputRef} />
            </ErrorBoundary>
          </nav>
          {isClassifying ? (
            <ChatClassificationTab key={chatId} chatId={chatId} />
          ) : (
            <div className={content}>
              <ChatContentTab chatTextInputRef={chatTextInputRef} />
            </div>
          )}
          <div className={cx(footer, isClassifying && belowForm)}>
            <ChatCloseFooter chatId={chatId} />
          </div>
        </>
      )}
      <ChatDetailsPanel />
    </main>
  );
}
