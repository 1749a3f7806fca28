/*
 * Draws the confirmation step for a queue or an IVR: the chosen destination, the template's fields
 * if a transfer has them, and the button that completes the call. The panel keeps no state of its
 * own. Obstacle, focus and button follow from the destination, the context and the store at each
 * render, so they change together when a queue loses its last agent while it is shown.
 */
import { type Destination, isQueueDestination } from '../../../model';
import { selectIsTransferInfoValid, selectTransferTemplateControls, useAppSelector } from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import type { PickerContext } from '../picker-context';
import { ChosenDestination, Obstacle } from './chosen-destination';
import { CompleteButton } from './complete-button';
import { automatedDestinationStrings, chosenDestinationStrings } from './confirmation.strings';
import * as styles from './confirmation.styles';
import { TransferInfoControls, TransferInfoPanel } from './transfer-info-fields';

interface AutomatedPanelProps {
  /** A queue or an IVR. */
  destination: Destination;
  context: PickerContext;
  completeCall: () => void;
  changeDestination: () => void;
}

export function AutomatedDestinationPanel({
  destination,
  context,
  completeCall,
  changeDestination,
}: AutomatedPanelProps) {
  const { strings } = useLocalizedStrings(automatedDestinationStrings);
  const { makeCall } = useLocalizedStrings(chosenDestinationStrings).strings;
  // A template that isn't there and one without controls both give false, which spares the agent
  // an empty card.
  const hasControls = useAppSelector((state) => !!selectTransferTemplateControls(state)?.length);
  // Counts in a transfer only; a conference goes ahead whatever the fields hold.
  const isTransferInfoValid = useAppSelector(selectIsTransferInfoValid);
  const isTransfer = context === 'transfer';
  // Compares with exactly 0, so a queue whose number of agents is unknown isn't taken for
  // unattended. In a conference even 0 doesn't block.
  const isUnattended = isTransfer && isQueueDestination(destination) && destination.totalLoggedOn === 0;

  return (
    <div id="automated-destination-container" className={styles.container}>
      <div className={styles.stack}>
        <ChosenDestination destination={destination} isDeadEnd={isUnattended} changeDestination={changeDestination}>
          {isUnattended && <Obstacle id="automated-destinations-no-agent" text={strings.noAgentsError} />}
        </ChosenDestination>
        {isTransfer && hasControls && (
          <TransferInfoPanel>
            <TransferInfoControls autoFocus={!isUnattended} />
          </TransferInfoPanel>
        )}
      </div>
      <CompleteButton
        label={context === 'conference' ? makeCall : strings.completeCall}
        isBlocked={isUnattended || (isTransfer && !isTransferInfoValid)}
        secondary={isUnattended}
        completeCall={completeCall}
      />
    </div>
  );
}
