/*
 * Renders one row for a destination, with an avatar, a text part and an optional remove button.
 * Conference members get the attendee text, all others the searchable destination text. The same
 * row serves as a plain display or, given performAction, as an option that mouse and keyboard can
 * choose.
 */
import type { ComponentProps } from 'react';
import { StrellButton } from '#kit/react/button';
import {
  type Destination,
  isAgentDestination,
  isCompanyOrContactCenterDestination,
  isConferenceMember,
} from '../../../model';
import { callConferenceActions, useAppDispatch } from '../../../state';
import { AriaRole, consuming, ErrorBoundary, onActivationKey, useLocalizedStrings } from '../../../ui';
import { DestinationAvatar } from './avatar';
import { type Attendee, type AttendeeDisplay, ConferenceAttendeeInfo } from './conference-attendee-info';
import { DestinationInfo } from './destination-info';
import { destinationItemStrings } from './item.strings';
import * as styles from './item.styles';

/**
 * What the owner may set on the row's outer element, such as focus handling and the position
 * within a longer list.
 */
type RowAttributes = Pick<ComponentProps<'div'>, 'ref' | 'tabIndex' | 'onFocus' | 'aria-posinset' | 'aria-setsize'>;

interface DestinationItemProps extends AttendeeDisplay, RowAttributes {
  destination: Attendee;
  /** With it the row is an option, and belongs in a listbox. */
  performAction?: (destination: Destination) => void;
  /**
   * Reaches assistive technology only when the row is an option; the data attribute carries it in
   * either case.
   */
  selected?: boolean;
  removeable?: boolean;
  removeBtnTabIndex?: number;
}

/**
 * Only dispatches the request; the row stays until its owner stops rendering it. The name in the
 * label tells the buttons of several rows apart, as in 'Remove Ken'.
 */
function RemoveButton({ memberId, name, tabIndex }: { memberId: string; name: string; tabIndex?: number }) {
  const { strings } = useLocalizedStrings(destinationItemStrings);
  const dispatch = useAppDispatch();
  return (
    <StrellButton
      className="remove-button"
      qaIdentifier="remove-attendee"
      type="tertiary"
      style="dangerous"
      size="narrow"
      icon="ic-close-16"
      text={strings.remove}
      ariaLabel={`${strings.remove} ${name}`}
      tabIndex={tabIndex}
      onClick={() => dispatch(callConferenceActions.conferenceMemberRemovalRequested(memberId))}
    />
  );
}

/**
 * Takes its own props out in two steps, so that the remainder fits on a div. A new prop that is
 * not taken out here would end up on the element.
 */
function Row(props: DestinationItemProps) {
  const { destination, performAction, selected = false, removeable, removeBtnTabIndex, ...rest } = props;
  const { hideName, hideNumber, queue, ...attributes } = rest;
  // This name feeds the avatar and the remove button. With hideName an empty display number is
  // passed over too: '' and number '123' give '123'.
  const name = (hideName ? destination.originalCallerDisplayNumber || destination.number : destination.name) ?? '';
  const isPerson = isAgentDestination(destination) || isCompanyOrContactCenterDestination(destination);
  const choose = () => performAction?.(destination);
  // Undefined without performAction, and spreading that adds nothing: the row then has no role, no
  // selection state and no handlers.
  const asOption = performAction && {
    role: AriaRole.Option,
    'aria-selected': selected,
    onClick: choose,
    onKeyDown: onActivationKey(consuming(choose)),
  };
  return (
    <div
      id={destination.id}
      className={styles.row}
      data-qa="destination"
      data-qa-selected={selected}
      data-qa-destination-type={destination.destinationType}
      data-imuid={isPerson ? destination.imUserId : undefined}
      {...asOption}
      {...attributes}
    >
      <DestinationAvatar destination={destination} name={name} />
      {isConferenceMember(destination) ? (
        <ConferenceAttendeeInfo attendee={destination} queue={queue} hideName={hideName} hideNumber={hideNumber} />
      ) : (
        <DestinationInfo destination={destination} />
      )}
      {removeable && <RemoveButton memberId={destination.id} name={name} tabIndex={removeBtnTabIndex} />}
    </div>
  );
}

/**
 * The boundary has to sit outside Row, since it catches only errors thrown by components below it.
 * A row that fails leaves its neighbours standing.
 */
export function DestinationItem(props: DestinationItemProps) {
  return (
    <ErrorBoundary>
      <Row {...props} />
    </ErrorBoundary>
  );
}
