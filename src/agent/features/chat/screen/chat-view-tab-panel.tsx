/*
 * Lays out the chat view as a tab panel with two grid columns, the list of chats on the left and
 * the main view on the right. It holds no state and passes neither child a prop, so what is
 * selected must reach both by another way.
 */
import { css } from '@emotion/css';
import { AriaRole, colours, subtleBorder, TabPanelContainer, useLocalizedStrings } from '../../../ui';
import { ChatList } from '../list/chat-list';
import { ChatMainView } from './chat-main-view';
import { chatViewTabPanelStrings } from './screen.strings';

/**
 * The zero minimum of the row lets it shrink below its content, so a long list cannot stretch the
 * grid past its parent.
 */
const container = css({
  display: 'grid',
  gridTemplate: 'minmax(0, 1fr) / minmax(200px, 1fr) minmax(400px, 4fr)',
  height: '100%',
});
const listArea = css({ borderRight: subtleBorder, background: colours.background.defaultComponent });

export function ChatViewTabPanel() {
  const { strings } = useLocalizedStrings(chatViewTabPanelStrings);
  return (
    <TabPanelContainer id="chatview-tabpanel" role={AriaRole.Tabpanel} ariaLabelledby="chatview-tab">
      <div id="chat-container" className={container}>
        <section className={listArea} aria-label={strings.chats}>
          <ChatList />
        </section>
        <ChatMainView />
      </div>
    </TabPanelContainer>
  );
}
