/*
 * Lets the agent pick a destination and starts the call to it. The picker hands over the choice,
 * and its type decides between the IVR action and the ordinary one. Either way the destination is
 * then stored as the prospective participant.
 */
import { AgentRoute, type Destination, isIvrDestination } from '../../model';
import { callConferenceActions as actions, useAppDispatch, useAppSelector } from '../../state';
import { InteractionTabPanel, tabPanelOf } from '../../ui';
import { DestinationPicker, selectCallerIdInForce } from '../destinations';

export function ConferenceTabPanel() {
  const callerId = useAppSelector(selectCallerIdInForce);
  const dispatch = useAppDispatch();

  function addToCall(destination: Destination, attemptedNumber = '') {
    // An IVR is dialled by its destination ID, so attemptedNumber goes unused for it.
    const ivr = { callerId: callerId?.callingNumber, ivrId: destination.id, name: callerId?.callingName };
    dispatch(
      isIvrDestination(destination)
        ? actions.addFirstCallerIVR(ivr)
        : actions.addFirstCaller({ attemptedNumber, callerId }),
    );
    dispatch(actions.setProspectiveParticipant(destination));
  }

  return (
    <InteractionTabPanel {...tabPanelOf(AgentRoute.Conference)}>
      <DestinationPicker context="conference" type="BLIND" performAction={addToCall} />
    </InteractionTabPanel>
  );
}
