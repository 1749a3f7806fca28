/*
 * Lets the agent search a queue's predefined messages and choose one for the composer. The search
 * text is local state and narrows the groups handed in, while the list below it moves the focus
 * with the arrow keys. Choosing a message passes its text to the parent, returns the focus to the
 * composer and closes the panel. Escape, Tab and a click outside close it too, and the parent
 * holds the open state, so the panel only ever asks to be closed.
 */
import { css, cx } from '@emotion/css';
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import type { CannedMessageGroup } from '../../../model';
import { colours, ScrollArea, SearchInput, useLocalizedStrings } from '../../../ui';
import { preDefinedMessagesListStrings } from './composer.strings';

interface PreDefinedMessagesPanelProps {
  messages: CannedMessageGroup[];
  /**
   * Receives the message's text, not the title shown in the list.
   */
  selectMessage(text: string): void;
  closePanel(): void;
  buttonRef: RefObject<HTMLElement | null>;
  chatTextInputRef: RefObject<HTMLElement | null>;
}

/**
 * Compared with the search text as typed, before trimming: "re" still shows every group, "ref"
 * filters, and "re " with its space filters by "re".
 */
const shortestSearch = 3;

/**
 * Looks at titles only and ignores case. Groups are copied with their remaining messages, so the
 * ones from the store stay untouched, and a group without a match disappears with its heading.
 * Searching "ref" in a group with "Refund" and "Greeting" leaves that group with "Refund" alone.
 */
function filterPreDefinedMessages(groups: CannedMessageGroup[], searchText: string): CannedMessageGroup[] {
  const term = searchText.trim().toLowerCase();
  return groups
    .map((group) => ({
      ...group,
      messages: group.messages.filter(({ messageTitle }) => messageTitle.toLowerCase().includes(term)),
    }))
    .filter(({ messages }) => messages.length > 0);
}

/**
 * Sits 4px above the composer and grows upwards. The 100% in its height is the composer's own
 * height: in a container 400px high with a composer of 100px, 400 - 100 - 24 gives 276px instead
 * of 346px.
 */
const panel = css({
  position: 'absolute',
  inset: 'auto 0 calc(100% + 4px)',
  zIndex: 3000,
  display: 'grid',
  gridTemplate: 'auto minmax(0, 1fr) / minmax(0, 1fr)',
  // In a low window it ends below the chat's tabs.
  height: 'min(346px, 100cqh - 100% - 24px)',
  padding: '4px 4px 0',
  borderRadius: 4,
  background: colours.background.defaultComponent,
  boxShadow: 'var(--shadow-floating)',
});
/**
 * The line is drawn between two neighbouring groups, so there is none above the first.
 */
const section = css({ padding: '4px 0', '& + &': { borderTop: `1px solid ${colours.border.neutral}` } });
const row = css({ display: 'block', height: 36, padding: '0 8px', borderRadius: 4, lineHeight: '36px' });
const option = css({
  width: '100%',
  marginTop: 2,
  border: 0,
  background: 'none',
  color: 'inherit',
  fontFamily: 'inherit',
  fontSize: 'inherit',
  textAlign: 'start',
  cursor: 'pointer',
  outlineOffset: -2,
  '&:hover, &:focus-visible': { background: colours.background.selected },
});
const nothing = css({ display: 'grid', placeItems: 'center', height: '100%', paddingBottom: 39 });

function PreDefinedMessageGroupList({ groups, choose }: { groups: CannedMessageGroup[]; choose(text: string): void }) {
  const { strings } = useLocalizedStrings(preDefinedMessagesListStrings);
  const list = useRef<HTMLDivElement>(null);
  // Finds its items by the plain class name option, which the buttons carry beside the generated
  // ones. Renaming it in one place only would leave the arrow keys without anything to move
  // between. The buttons have a tabIndex of -1 in the markup, which leaves their place in the tab
  // order to this hook.
  useRovingFocus({ ref: list, selector: '.option', orientation: 'vertical', loop: true });

  // Returns only after the hooks above, whose order must not depend on the search result.
  if (groups.length === 0) return <div className={`${nothing} strell-muted`}>{strings.nothingFound}</div>;
  return (
    <div ref={list}>
      {groups.map(({ groupId, groupName, messages }) => (
        <section key={groupId} className={section} aria-label={groupName}>
          <div className={cx(row, 'strell-truncate strell-muted')}>{groupName}</div>
          {messages.map(({ messageTitle, messageText }) => (
            <button
              key={`${messageTitle}\n${messageText}`}
              type="button"
              className={cx(row, option, 'option strell-truncate')}
              title={messageText}
              tabIndex={-1}
              onClick={() => choose(messageText)}
            >
              {messageTitle}
            </button>
          ))}
        </section>
      ))}
    </div>
  );
}

export function PreDefinedMessagesPanel(props: PreDefinedMessagesPanelProps) {
  const { messages, selectMessage, closePanel, buttonRef, chatTextInputRef } = props;
  const root = useRef<HTMLDivElement>(null);
  const [searchText, setSearchText] = useState('');
  const groups = searchText.length < shortestSearch ? messages : filterPreDefinedMessages(messages, searchText);

  const onClick = useEffectEvent((event: MouseEvent) => {
    const target = event.target as Node;
    // The button would open the panel again.
    if (buttonRef.current?.contains(target)) event.stopPropagation();
    // The button lies outside the panel as well, so a click on it comes through here and closes.
    if (!root.current?.contains(target)) closePanel();
  });
  // Listens in the capture phase, ahead of React's own handlers, so that a click can be held back
  // before it reaches the button. The effect event sees the current props, which lets the listener
  // be added just once; removal needs the same capture flag.
  useEffect(() => {
    document.addEventListener('click', onClick, true);
    return () => document.removeEventListener('click', onClick, true);
  }, []);

  // Moves the focus while the panel is still there. If the focused element were removed first, the
  // focus would fall back to the page.
  function backToText() {
    chatTextInputRef.current?.focus();
    closePanel();
  }

  function onKeyDown(event: KeyboardEvent) {
    // Tab leaves the panel except from a search field with text in it, where the browser moves the
    // focus onward as usual. With an empty search, from an option, or with Shift, it goes back to
    // the composer.
    const staysInside = searchText && event.target instanceof HTMLInputElement && !event.shiftKey;
    if (event.nativeEvent.isComposing || (event.key !== 'Escape' && (event.key !== 'Tab' || staysInside))) return;
    event.preventDefault();
    backToText();
  }

  return (
    <div ref={root} id="pre-defined-messages-container" className={panel} onKeyDown={onKeyDown}>
      <SearchInput
        id="messages-search-input"
        searchString={searchText}
        onChange={({ target }) => setSearchText(target.value)}
        clearSearch={() => setSearchText('')}
        closePanel={closePanel}
        messagesContainer={root}
      />
      <ScrollArea>
        <PreDefinedMessageGroupList
          groups={groups}
          choose={(text) => {
            // Comes before backToText, so the text is in place when the panel closes.
            selectMessage(text);
            backToText();
          }}
        />
      </ScrollArea>
    </div>
  );
}
