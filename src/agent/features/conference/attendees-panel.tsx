/*
 * Shows who is in the conference, with the original caller in one section and the removable guests
 * in another. The store supplies the member list, the first caller and the known IVRs, and the
 * panel sorts the members by position and ID. useRemoveButtonFocus keeps the keyboard focus in
 * step with the number of guests. A removal is not awaited here: the panel redraws when the list
 * in the store changes.
 */
import { css } from '@emotion/css';
import { type FocusEvent, useEffect, useEffectEvent, useRef } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { AgentRoute, type ConferenceMember, isIvrDestination } from '../../model';
import { selectConferenceParticipants, selectDestinations, selectFirstCaller, useAppSelector } from '../../state';
import {
  ErrorBoundary,
  FailureCard,
  FocusTargetId,
  focusSelectedTab,
  InteractionTabPanel,
  offerFocus,
  SectionPanel,
  tabPanelOf,
  useLocalizedStrings,
} from '../../ui';
import { DestinationItem } from '../destinations';
import { attendeeRemovalErrorStrings } from './conference.strings';

const area = css({ width: 940, maxWidth: '100%' });
const column = css({ display: 'grid', gridTemplateColumns: 'minmax(0, 620px)', gap: 12, padding: '0 12px 12px' });
/**
 * An empty section leaves the grid together with its gap and padding.
 */
const card = css({ padding: '8px 12px', '&:empty': { display: 'none' } });

/** The remove buttons are one tab stop. The focus stays among them as members go, and leaves with the last. */
function useRemoveButtonFocus(count: number) {
  const ref = useRef<HTMLElement>(null);
  const { focusedIndex, setFocusedIndex } = useRovingFocus({ ref, selector: 'button', orientation: 'vertical' });
  // With the last of three focused the index is 2; once that member goes the count is 2 and the
  // stop moves to 1.
  const tabStop = Math.min(focusedIndex, count - 1);
  const buttons = () => [...(ref.current?.querySelectorAll<HTMLElement>('button') ?? [])];

  const isNew = useRef(true);
  // As an effect event it reads the current tabStop, while the effect below still runs on a change
  // of count alone.
  const takeFocus = useEffectEvent(() => {
    // A member who hangs up must not pull the focus from where the agent works.
    if (!isNew.current && document.activeElement !== document.body) return;
    isNew.current = false;
    // When a focused button is removed the browser leaves the focus on the body, which is how a
    // removal by the agent gets here.
    if (count > 0) offerFocus(buttons()[tabStop]);
    else setTimeout(() => focusSelectedTab(FocusTargetId.NavTabs));
  });
  useEffect(() => takeFocus(), [count]);

  const onFocus = ({ target }: FocusEvent<HTMLElement>) => setFocusedIndex(buttons().indexOf(target));
  // Leaving the group resets the stop, so the next Tab into it lands on the first button.
  return { tabStop, group: { ref, onFocus, onBlur: () => setFocusedIndex(0) } };
}

function ConferenceAttendeesPanel() {
  const caller = useAppSelector(selectFirstCaller);
  const members = useAppSelector(selectConferenceParticipants);
  const ivrs = useAppSelector(selectDestinations).filter(isIvrDestination);

  // The first member is the agent.
  const originalCaller = members.length > 1 ? members.find(({ id }) => id === caller.callId) : undefined;
  const callerName = originalCaller?.name ?? caller.name;
  // The position of a member here must equal that of its button in the group, as tabStop is
  // compared with this index.
  const others = members.slice(1).filter((member) => member !== originalCaller);
  // The list may give a shortened name, such as 'Card' for 'Card payment'. An empty name has to be
  // ruled out first, since every string starts with it.
  const isIvr = ({ name }: ConferenceMember) => !!name && ivrs.some((ivr) => ivr.name?.startsWith(name));
  const { tabStop, group } = useRemoveButtonFocus(others.length);

  return (
    <InteractionTabPanel {...tabPanelOf(AgentRoute.ConferenceAttendees)}>
      <main id="manage-attendees" className={area} data-skip-index="0" {...group}>
        <div className={column}>
          <SectionPanel id="original-attendees" className={card}>
            {originalCaller && (
              <DestinationItem
                destination={{
                  ...originalCaller,
                  name: callerName,
                  isOriginalCaller: true,
                  originalCallerDisplayNumber: caller.number,
                }}
                queue={caller.queue}
                hideName={!callerName}
                hideNumber={!callerName}
              />
            )}
          </SectionPanel>
          <SectionPanel id="other-attendees" className={card}>
            {others.map((member, index) => (
              <DestinationItem
                key={member.id}
                destination={member}
                removeable
                removeBtnTabIndex={index === tabStop ? 0 : -1}
                hideName={!member.name}
                hideNumber={isIvr(member)}
              />
            ))}
          </SectionPanel>
        </div>
      </main>
    </InteractionTabPanel>
  );
}

/**
 * The boundary sits outside the panel because it can catch only errors thrown by its children.
 */
export function ConferenceAttendeesRoute() {
  const { strings } = useLocalizedStrings(attendeeRemovalErrorStrings);
  const failure = <FailureCard id="conference-attendees-error-boundary" text={strings.failedToRemoveAttendee} />;
  return (
    <ErrorBoundary errorTemplate={failure}>
      <ConferenceAttendeesPanel />
    </ErrorBoundary>
  );
}
