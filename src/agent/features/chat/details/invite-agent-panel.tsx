import { css } from '@emotion/css';
import { useRef, useState } from 'react';
import { StrellButton } from '#kit/react/button';
import type { Destination } from '../../../model';
import { chatsActions, useAppDispatch, useAppSelector } from '../../../state';
import { CircleLoader, SearchInput, useLocalizedStrings } from '../../../ui';
import { useChat } from '../use-chat';
import { inviteAgentStrings } from './details.strings';
import { InviteAgentList } from './invite-agent-list';

const containsLowerCase = (text: string | undefined, term: string) => Boolean(text?.toLowerCase().includes(term));

const searchId = 'agent-search-input';

const layout = css({ display: 'grid', gridTemplate: 'auto minmax(0, 1fr) / minmax(0, 1fr)', height: '100%' });
const head = css({
  display: 'grid',
  gap: 8,
  padding: '12px 16px 4px',
  '& > button': { justifySelf: 'start', marginLeft: -8 },
});
const message = css({
  display: 'grid',
  placeContent: 'center',
  justifyItems: 'center',
  gap: 12,
  height: '80%',
  padding: 16,
  textAlign: 'center',
});

export function InviteAgentPanel({ selectedChatId: chatId, toDetails }: { selectedChatId: string; toDetails(): void }) {
  const { strings } = useLocalizedStrings(inviteAgentStrings);
  const dispatch = useAppDispatch();
  const { isLoading, isInError, value: agents } = useAppSelector(({ destinations }) => destinations.agents);
  const participants = useChat(chatId, (chat) => chat.participants) ?? [];
  const [searchText, setSearchText] = useState('');
  const root = useRef<HTMLDivElement>(null);

  const takesPart = ({ name }: Destination) =>
    participants.some((one) => one.active && one.participantType === 'Agent' && one.displayName === name);
  const offered = agents.filter((agent) => agent.soapSessionId && !takesPart(agent));
  const term = searchText.trim().toLowerCase();
  const found = offered.filter(
    ({ name, teamName }) => containsLowerCase(name, term) || containsLowerCase(teamName, term),
  );

  function invite({ soapSessionId: invitedAgentId = '', name: agentName = '' }: Destination) {
    dispatch(chatsActions.inviteAgentToChat({ chatId, invitedAgentId, agentName }));
    toDetails();
  }

  return (
    <div
      ref={root}
      className={layout}
      onKeyDown={({ key, nativeEvent }) => key === 'Escape' && !nativeEvent.isComposing && toDetails()}
    >
      <div className={head}>
        <StrellButton
          type="tertiary"
          size="tiny"
          icon="ic-chevron-left-16"
          text={strings.agentListLink}
          onClick={toDetails}
        />
        <h2>{strings.agentListLabel}</h2>
        <SearchInput
          id={searchId}
          searchString={searchText}
          onChange={({ target }) => setSearchText(target.value)}
          clearSearch={() => setSearchText('')}
          messagesContainer={root}
        />
        {!isLoading && !isInError && (
          <div>
            {strings.agentListCounter}({offered.length})
          </div>
        )}
      </div>
      {found.length > 0 ? (
        <InviteAgentList agents={found} invite={invite} />
      ) : (
        <div className={`${message} strell-muted`} role="status">
          {isLoading ? <CircleLoader size={32} /> : strings[isInError ? 'loadFailed' : 'nothingFound']}
          {isInError && (
            <StrellButton
              type="secondary"
              size="narrow"
              text={strings.tryAgain}
              onClick={() => {
                dispatch(chatsActions.openAgentList());
                // The button goes.
                document.getElementById(searchId)?.focus();
              }}
            />
          )}
        </div>
      )}
    </div>
  );
}
