import { css } from '@emotion/css';
import { useRef } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import type { Destination } from '../../../model';
import { colours, RoundIconButton, ScrollArea, useLocalizedStrings } from '../../../ui';
import { DestinationAvatar } from '../../destinations';
import { inviteAgentStrings } from './details.strings';

/** In the order of their first agents; teams whose names are whole numbers come first. */
function groupAgentsByTeam(agents: Destination[]): [string, Destination[]][] {
  const teams: Record<string, Destination[]> = Object.create(null);
  for (const agent of agents) teams[agent.teamName ?? ''] = [...(teams[agent.teamName ?? ''] ?? []), agent];
  return Object.entries(teams);
}

const list = css({ padding: '0 8px 8px' });
const teamHeader = css({ padding: '8px 8px 4px', color: colours.text.muted, fontSize: 13, fontWeight: 500 });
const row = css({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 64,
  padding: '0 8px',
  borderRadius: 'var(--radius-medium)',
  '& > [data-qa="primary-info"]': { flex: 1, fontWeight: 500 },
  '& > button': { opacity: 0 },
  '&:hover, &:focus-within': { background: colours.background.hovered, '& > button': { opacity: 1 } },
});

function InviteAgentRow({ agent, onClick }: { agent: Destination; onClick(): void }) {
  const { strings } = useLocalizedStrings(inviteAgentStrings);
  const { name = '' } = agent;
  return (
    <div className={row} data-qa="destination">
      <DestinationAvatar destination={agent} name={name} />
      <span className="strell-truncate" title={name} data-qa="primary-info">
        {name}
      </span>
      <RoundIconButton
        id={`add-agent-button-${name}`}
        className="option"
        type="TERTIARY"
        size={40}
        ariaLabel={strings.formatString(strings.addAgent, name)}
        onClick={onClick}
      >
        <StrellIcon type="ic-add-24" />
      </RoundIconButton>
    </div>
  );
}

export function InviteAgentList({ agents, invite }: { agents: Destination[]; invite(agent: Destination): void }) {
  const { strings } = useLocalizedStrings(inviteAgentStrings);
  const ref = useRef<HTMLDivElement>(null);
  useRovingFocus({ ref, selector: '.option', orientation: 'vertical', loop: true });
  return (
    <ScrollArea id="agent-list-scroll">
      <div ref={ref} className={list}>
        {groupAgentsByTeam(agents).map(([team, members]) => (
          <div key={team}>
            <h3 className={teamHeader} data-qa={team}>
              {team || strings.noTeam} ({members.length})
            </h3>
            {members.map((agent) => (
              <InviteAgentRow key={agent.id} agent={agent} onClick={() => invite(agent)} />
            ))}
          </div>
        ))}
      </div>
    </ScrollArea>
  );
}
