/*
 * Lets the user choose a destination in two steps. A row picked in the list goes through
 * routeDestinationChoice, which puts people and automated destinations into two separate slots of
 * the store and hands any other kind straight to performAction. The picker keeps no state of its
 * own: the two slots decide whether the list or a confirmation panel is on screen, so clearing a
 * slot is the way back to the list. A panel's confirmation then calls performAction with the
 * stored destination.
 */
import { css } from '@emotion/css';
import { useEffect } from 'react';
import {
  type Destination,
  isAgentDestination,
  isCompanyOrContactCenterDestination,
  isIvrDestination,
  isQueueDestination,
  NARROW_WINDOW_WIDTH,
  type SelectedDestination,
} from '../../model';
import {
  callDestinationsActions as actions,
  callForwardActions,
  selectFirstCallDirection,
  selectIsMirrowMode,
  selectSelectedAutomatedDestination,
  selectSelectedDestination,
  type TransferType,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { ResponsiveContentContainer } from '../../ui';
import { CallerIdSelector } from './caller-id-selector';
import { AutomatedDestinationPanel } from './confirmation/automated-panel';
import { ContactDestinationPanel } from './confirmation/contact-panel';
import { numbersOf } from './confirmation/number-picker';
import { DestinationList } from './list/destination-list';
import { DestinationSearchAndFilter } from './list/search-and-filter';
import { destinationsLog } from './log';
import { destinationFiltersForContext, type PickerContext } from './picker-context';

/**
 * In a narrow window the main part takes the height that is left and the caller id selector its
 * natural height below it. The 0 in minmax lets the main row become smaller than its content.
 */
const columns = css({ [`@media (max-width: ${NARROW_WINDOW_WIDTH}px)`]: { gridTemplateRows: 'minmax(0, 1fr) auto' } });
const mainColumn = css({ display: 'flex', flexDirection: 'column', height: '100%' });

/**
 * Builds the value for setSelected. A person with exactly one number gets it chosen in advance, so
 * a single { type: 'mobile', value: '123' } yields number '123' and type 'mobile'. With no number
 * or several, only the contact is set.
 */
function selectionOf(person: Destination): SelectedDestination {
  const numbers = numbersOf(person);
  const status = person.available ? 'Available' : undefined;
  // Only an agent is copied and given the numbers and the status; any other person goes into the
  // store unchanged.
  const contact = isAgentDestination(person) ? { ...person, numbers, status } : person;
  const only = numbers.length === 1 ? numbers[0] : undefined;
  return only ? { contact, number: only.value, type: only.type } : { contact };
}

/**
 * The context decides the list's filters, the id of the main element and whether the contact panel
 * acts as a transfer.
 */
interface DestinationPickerProps {
  context: PickerContext;
  /**
   * Only passed on to the contact panel. A change made there is dispatched to the store and not
   * kept here.
   */
  type: TransferType;
  /** The final choice. A queue or an IVR comes without a number. */
  performAction: (destination: Destination, number?: string) => void;
}

/** First the list, then the panel that confirms the choice. The choice lies in the store and outlives the picker. */
export function DestinationPicker({ context, type, performAction }: DestinationPickerProps) {
  // Without a selection both values are undefined, which the rendering below takes as "nothing
  // chosen yet".
  const { contact, number } = useAppSelector(selectSelectedDestination) ?? {};
  const automated = useAppSelector(selectSelectedAutomatedDestination);
  const direction = useAppSelector(selectFirstCallDirection);
  const isMirrowMode = useAppSelector(selectIsMirrowMode);
  const dispatch = useAppDispatch();

  const imUserId = contact?.imUserId;
  // Depends on the id and not on the contact object, so a new object for the same person does not
  // dispatch again. A contact without an id is left out.
  useEffect(() => {
    if (imUserId) dispatch(actions.setVisibleCompanyDestinations([imUserId]));
  }, [imUserId, dispatch]);

  // Sorts a choice by kind. People and automated destinations wait in the store for confirmation;
  // the last branch stores nothing and is final at once, without a number.
  function routeDestinationChoice(destination: Destination) {
    if (isCompanyOrContactCenterDestination(destination) || isAgentDestination(destination)) {
      destinationsLog.info(isAgentDestination(destination) ? 'Selected agent' : 'Selected contact', destination);
      dispatch(actions.setSelected(selectionOf(destination)));
    } else if (isQueueDestination(destination) || isIvrDestination(destination)) {
      destinationsLog.info(isQueueDestination(destination) ? 'Selected queue' : 'Selected IVR', destination);
      dispatch(actions.setSelectedAutomatedDestination(destination));
    } else {
      destinationsLog.info(`Selected ${destination.destinationType ?? ''}`, destination);
      performAction(destination);
    }
  }

  // Clears only the contact's slot. The automated panel resets its own slot with a separate
  // action.
  function changeContact() {
    destinationsLog.info('Changing destination');
    dispatch(actions.resetSelected());
  }

  // The list needs both slots to be empty, while each panel looks only at its own. The caller id
  // selector goes away as long as an automated destination is waiting for confirmation.
  return (
    <ResponsiveContentContainer className={columns}>
      <main id={context} className={mainColumn} data-skip-index="0">
        {!contact && !automated && (
          <>
            <DestinationSearchAndFilter
              activeFilters={destinationFiltersForContext(context, direction, isMirrowMode)}
            />
            <DestinationList performAction={routeDestinationChoice} />
          </>
        )}
        {contact && (
          <ContactDestinationPanel
            contact={contact}
            isTransfer={context === 'transfer'}
            type={type}
            setType={(picked) => dispatch(callForwardActions.setTransferType(picked))}
            completeCall={() => performAction(contact, number)}
            changeDestination={changeContact}
          />
        )}
        {automated && (
          <AutomatedDestinationPanel
            destination={automated}
            context={context}
            completeCall={() => performAction(automated)}
            changeDestination={() => dispatch(actions.resetSelectedAutomatedDestination())}
          />
        )}
      </main>
      {!automated && <CallerIdSelector context={context} />}
    </ResponsiveContentContainer>
  );
}
