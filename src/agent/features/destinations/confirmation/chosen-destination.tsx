/*
 * Shows the chosen destination in a card, under a button that leads back to the choice, with room
 * for what the panels add as children. It also looks after the keyboard's focus when the card
 * appears or becomes a dead end. Obstacle is the alert that the panels put in or near this card.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { StrellButton } from '#kit/react/button';
import type { Destination } from '../../../model';
import { AriaLive, AriaRole, ErrorText, offerFocus, SectionPanel, useLocalizedStrings } from '../../../ui';
import { DestinationItem } from '../item/destination-item';
import { chosenDestinationStrings } from './confirmation.strings';
import * as styles from './confirmation.styles';

interface ChosenDestinationProps {
  id?: string;
  destination: Destination;
  /** The agent can only go back, so the focus moves there. */
  isDeadEnd?: boolean;
  changeDestination: () => void;
  children?: ReactNode;
}

export function ChosenDestination({ id, destination, isDeadEnd, changeDestination, children }: ChosenDestinationProps) {
  const { strings } = useLocalizedStrings(chosenDestinationStrings);
  const changeButton = useRef<HTMLButtonElement>(null);

  // The list has taken the focus with it, unless a number or a field has claimed it.
  useEffect(() => {
    // The browser makes the body the active element when the focused one is removed. React applies
    // `autoFocus` before effects run, so a field that asked for the focus keeps it. A dead end
    // takes it regardless, also when it arises later, as the dependency runs the effect again.
    if (isDeadEnd || document.activeElement === document.body) offerFocus(changeButton.current);
  }, [isDeadEnd]);

  return (
    <SectionPanel id={id} className={styles.chosen}>
      <div className={styles.header} data-no-skip="true">
        <StrellButton
          ref={changeButton}
          qaIdentifier="automated-destination-edit"
          type="tertiary"
          size="narrow"
          style="neutral"
          icon="ic-chevron-left-16"
          text={strings.changeDestination}
          onClick={changeDestination}
        />
      </div>
      <DestinationItem destination={destination} selected />
      {children}
    </SectionPanel>
  );
}

/** Why the call can't go to the destination. */
export function Obstacle({ id, text }: { id: string; text: string }) {
  // Only the icon's label is looked up here; the text comes translated from the panel.
  const { strings } = useLocalizedStrings(chosenDestinationStrings);
  return (
    <div id={id} role={AriaRole.Alert} aria-live={AriaLive.Assertive}>
      <ErrorText id={id} text={text} iconAreaLabel={strings.error} />
    </div>
  );
}
