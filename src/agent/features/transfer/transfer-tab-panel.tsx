/*
 * Shows the destination picker and turns the agent's choice into store actions. The direction of
 * the call picks the set of actions, and the destination type decides whether the form is saved
 * before the forward, after it or without one. The call and the form are read from the store when
 * the choice is made, not when the panel renders.
 */
import { AgentRoute, type Destination } from '../../model';
import {
  callForwardActions,
  callTransferActions,
  type RootState,
  selectCallForward,
  selectFirstCallDirection,
  selectFirstCaller,
  selectFirstCallId,
  selectTransferConferenceCallerId,
  selectTransferTemplateControls,
  type TransferData,
  useAppSelector,
  useAppStore,
} from '../../state';
import { InteractionTabPanel, tabPanelOf } from '../../ui';
import { DestinationPicker } from '../destinations';

const actionsByDirection = {
  inbound: {
    saveInformation: callTransferActions.setInboundDataSaveRequested,
    toAutomated: callForwardActions.forwardInboundCallToAutomatedDestination,
    toThirdParty: callForwardActions.forwardInboundCallToThirdParty,
  },
  outbound: {
    saveInformation: callTransferActions.setOutboundDataSaveRequested,
    toAutomated: callForwardActions.forwardOutboundCallToAutomatedDestination,
    toThirdParty: callForwardActions.forwardOutboundCallToThirdParty,
  },
};

/**
 * A template that has not loaded gives an empty list, and a control without a value gives an empty
 * string.
 */
function transferInformationOf(state: RootState): TransferData {
  return {
    callId: selectFirstCallId(state),
    clientTransferInformationFieldDataList: (selectTransferTemplateControls(state) ?? []).map((control) => ({
      data: control.value ?? '',
      fieldId: control.id,
      fieldName: control.label,
      fieldTypeId: control.controlTypeId,
      persistenceIndex: control.persistenceIndex,
    })),
  };
}

export function TransferTabPanel() {
  const transferType = useAppSelector((state) => selectCallForward(state).transferType);
  const { getState, dispatch } = useAppStore();

  function transferTo(destination: Destination, chosenNumber?: string) {
    const state = getState();
    const caller = selectFirstCaller(state);
    const callerId = selectTransferConferenceCallerId(state);
    const direction = selectFirstCallDirection(state) ?? 'inbound';
    const { saveInformation, toAutomated, toThirdParty } = actionsByDirection[direction];
    // Uses the state from the moment of the choice, so a save that runs later through onSuccess
    // still carries this call's id and fields.
    const save = () => void dispatch(saveInformation(transferInformationOf(state)));
    const { destinationType: type } = destination;

    // The backend has no way from an outbound call to a queue.
    if (type === 'Queues' && direction === 'outbound') return save();
    if (type === 'Queues' || type === 'IVR') return dispatch(toAutomated({ caller, destination, onSuccess: save }));
    // An agent gets the form before the forward, even if no number was chosen and no forward
    // follows. Other destinations reached by number go without it.
    if (type === 'Agents') save();
    if (chosenNumber) dispatch(toThirdParty({ caller, callerId, destination, chosenNumber, transferType }));
  }

  return (
    <InteractionTabPanel {...tabPanelOf(AgentRoute.Transfer)}>
      <DestinationPicker context="transfer" type={transferType} performAction={transferTo} />
    </InteractionTabPanel>
  );
}
