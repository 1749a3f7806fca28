/*
 * Draws the confirmation step for a person and decides whether the call may go ahead. The decision
 * is taken from the selection in the store, which ContactNumberPicker completes with a number, and
 * not from the props alone. Its result blocks the button and, if there are words for it, shows an
 * obstacle: in the contact's card for a direct call or a conference, below the settings for a
 * transfer.
 */
import { StrellIcon } from '#kit/react/icon';
import { type Destination, isAgentDestination, TransferStatusMode } from '../../../model';
import {
  type RootState,
  selectIsConnectionError,
  selectIsTransferInfoValid,
  selectSelectedDestination,
  selectTransferStatusMode,
  selectTransferTemplateControls,
  type TransferType,
  useAppSelector,
} from '../../../state';
import { SegmentedControl, useLocalizedStrings } from '../../../ui';
import { ChosenDestination, Obstacle } from './chosen-destination';
import { CompleteButton } from './complete-button';
import { chosenDestinationStrings, contactDestinationStrings, transferTypeStrings } from './confirmation.strings';
import * as styles from './confirmation.styles';
import { ContactNumberPicker } from './number-picker';
import { TransferInfoControls, TransferInfoPanel } from './transfer-info-fields';

/**
 * `withoutWords` blocks the button silently. The other two are keys of
 * `contactDestinationStrings`.
 */
type BlockingReason = 'withoutWords' | 'contactHasExtensionOnly' | 'contactCantTakeCall';

function selectBlockingReason(state: RootState, isTransfer: boolean): BlockingReason | undefined {
  const { contact, number, type } = selectSelectedDestination(state) ?? {};
  // Comes first, so a lost connection hides the more specific reasons. A contact with several
  // numbers also stops here until the agent has picked one.
  if (selectIsConnectionError(state) || !contact || !number) return 'withoutWords';
  // Reached when a colleague has nothing but an extension, because the picker then selects it by
  // itself.
  if (type === 'extension' && contact.destinationType === 'Company') return 'contactHasExtensionOnly';
  // What follows concerns agents only. Other contacts get no template fields either, so they must
  // not wait for them.
  if (!isAgentDestination(contact)) return undefined;
  if (isTransfer && selectTransferTemplateControls(state) && !selectIsTransferInfoValid(state)) return 'withoutWords';
  // A conference or a direct call asks for availability in any case, a transfer only in the mode
  // `Check`.
  const mustBeAvailable = !isTransfer || selectTransferStatusMode(state) === TransferStatusMode.Check;
  if (mustBeAvailable && !contact.available && contact.status !== 'Available') return 'contactCantTakeCall';
}

interface ToggleProps {
  type: TransferType;
  setType: (type: TransferType) => void;
}

function TransferTypeToggle({ type, setType }: ToggleProps) {
  const { strings } = useLocalizedStrings(transferTypeStrings);
  const option = (id: TransferType, text: string) => ({ id, text, action: () => setType(id) });
  // The ids are the transfer types themselves, so `type` can mark the active option without a
  // mapping.
  const options = [option('BLIND', strings.coldTransfer), option('CONTROLLED_START', strings.warmTransfer)];
  return (
    <SegmentedControl id="transfer-type-toggle" ariaLabel={strings.transferType} options={options} activeType={type} />
  );
}

interface ContactPanelProps extends ToggleProps {
  contact: Destination;
  isTransfer: boolean;
  completeCall: () => void;
  changeDestination: () => void;
}

export function ContactDestinationPanel(props: ContactPanelProps) {
  const { contact, type, isTransfer } = props;
  const { strings } = useLocalizedStrings(contactDestinationStrings);
  const { makeCall } = useLocalizedStrings(chosenDestinationStrings).strings;
  const reason = useAppSelector((state) => selectBlockingReason(state, isTransfer));
  // Built once and placed in one of two spots below, depending on `isTransfer`.
  const obstacle = reason && reason !== 'withoutWords' && (
    <Obstacle id="contact-cant-take-call" text={strings[reason]} />
  );
  // Holds for `BLIND` only; with the other type the button says that the transfer begins.
  const directLabel = isTransfer ? strings.completeCall : makeCall;

  return (
    <div id="contact-destination-container" className={styles.container}>
      <div id="number-container" className={styles.stack}>
        <ChosenDestination id="contact" destination={contact} changeDestination={props.changeDestination}>
          {contact.numbers && <ContactNumberPicker />}
          {!isTransfer && obstacle}
        </ChosenDestination>
        {isTransfer && (
          <TransferInfoPanel notice={obstacle}>
            <TransferTypeToggle type={type} setType={props.setType} />
            {isAgentDestination(contact) && <TransferInfoControls />}
          </TransferInfoPanel>
        )}
      </div>
      <CompleteButton
        label={type === 'BLIND' ? directLabel : strings.beginTransfer}
        icon={isTransfer && <StrellIcon type="ic-transfer-16" />}
        isBlocked={!!reason}
        completeCall={props.completeCall}
      />
    </div>
  );
}
