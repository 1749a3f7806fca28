/*
 * Lets the agent pick one of a contact's numbers as a group of radio buttons. The choice lives in
 * the store's selected destination, from which the buttons take their checked state. When a
 * contact arrives whose number is obvious, an effect picks it without the agent. Extensions are
 * shown but disabled.
 */
import { cx } from '@emotion/css';
import { useEffect, useEffectEvent } from 'react';
import { StrellRadio } from '#kit/react/radio';
import { type Destination, type DestinationNumber, isAgentDestination } from '../../../model';
import { callDestinationsActions, selectSelectedDestination, useAppDispatch, useAppSelector } from '../../../state';
import { AriaRole, consuming, onActivationKey, useLocalizedStrings } from '../../../ui';
import { phoneTypeStrings } from './confirmation.strings';
import * as styles from './confirmation.styles';

/**
 * An agent has a single `number`, which is wrapped as a landline so that callers can treat both
 * kinds of contact alike. No contact or no number gives an empty list.
 */
export function numbersOf(contact?: Destination): DestinationNumber[] {
  if (!contact || !isAgentDestination(contact)) return contact?.numbers ?? [];
  return contact.number ? [{ value: contact.number, type: 'landline' }] : [];
}

const isExtension = ({ type }: DestinationNumber) => type === 'extension';
const idOf = ({ value, type }: DestinationNumber) => `${value}-${type}`;

/** Where the agent has no choice to make. */
function obviousNumberOf(contact?: Destination): DestinationNumber | undefined {
  // A sole number is taken even if it is an extension, so that the panel can explain why it
  // blocks. A colleague with 417 as extension and 7700900 as mobile gets the mobile.
  const numbers = numbersOf(contact);
  if (numbers.length === 1) return numbers[0];
  if (contact?.destinationType === 'Company' && numbers.length === 2 && numbers.some(isExtension))
    return numbers.find((number) => !isExtension(number));
}

export function ContactNumberPicker() {
  const { strings } = useLocalizedStrings(phoneTypeStrings);
  const { contact, number: chosenValue, type: chosenType } = useAppSelector(selectSelectedDestination) ?? {};
  const dispatch = useAppDispatch();

  const isChosen = ({ value, type }: DestinationNumber) => value === chosenValue && type === chosenType;
  function pick(number?: DestinationNumber) {
    // Mouse, keyboard and change events can report the same pick, so a repeated one dispatches
    // nothing.
    if (!number || isChosen(number)) return;
    dispatch(callDestinationsActions.setSelected({ number: number.value, type: number.type, contact }));
  }

  // An effect event sees the latest selection without being a dependency, so the effect runs for a
  // new contact and not after each pick.
  const pickObvious = useEffectEvent(pick);
  useEffect(() => pickObvious(obviousNumberOf(contact)), [contact]);

  const numbers = numbersOf(contact);
  // One button takes part in the tab order: the chosen one or, before a choice, the first that
  // isn't an extension.
  const tabStop = numbers.find(isChosen) ?? numbers.find((number) => !isExtension(number));
  return (
    <div
      className={cx('radio-wrapper radio-wrapper_inline', styles.numbers)}
      role={AriaRole.RadioGroup}
      aria-label={strings.phoneNumber}
      data-skip-index="0"
    >
      {numbers.map((number) => (
        <StrellRadio
          key={idOf(number)}
          id={idOf(number)}
          name="destination-number"
          label={`${number.value} ${strings[number.type as keyof typeof phoneTypeStrings.en] ?? number.type}`}
          disabled={isExtension(number)}
          checked={isChosen(number)}
          tabIndex={number === tabStop ? 0 : -1}
          autoFocus={number === tabStop}
          onChange={() => pick(number)}
          onMouseDown={() => pick(number)}
          onKeyDown={onActivationKey(consuming(() => pick(number)))}
        />
      ))}
    </div>
  );
}
