import { expect } from 'vitest';
import { people } from '../../../service/accounts/people';
import type { ControlValues } from '../../../service/controls/controls';
import { AgentStatus, CallMode } from '../model';
import {
  agentStatusActions,
  availablePayload,
  callConferenceActions,
  callForwardActions,
  callStateActions,
  outboundActions,
  selectCallState,
  selectConferenceParticipantCount,
  selectCurrentStatusName,
  selectDestinations,
  selectFirstCaller,
  selectFirstCallMode,
  selectTransferConferenceCallerId,
} from '../state';
import type { ContactCenter, TestAgent } from './start-agent';

/** Longer than a call takes to end, or a dropped second call to go. */
export const afterEnding = { interval: 10, timeout: 8000 };

/** What the service holds of the latest call. */
export const latestCall = async (stage: ContactCenter) => (await stage.center()).calls.at(-1);

/** Makes the agent available and gives the id of the call that then rings. */
export async function ringAgent(stage: ContactCenter, agent: TestAgent, values: ControlValues<'queue-call'> = {}) {
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  const { id = '' } = await stage.service.control('queue-call', values);
  await agent
    .expect((state) => selectCallState(state).firstCall)
    .toMatchObject({ caller: { callId: id }, mode: expect.any(String) });
  return id;
}

export async function answerCall(stage: ContactCenter, agent: TestAgent, values?: ControlValues<'queue-call'>) {
  const id = await ringAgent(stage, agent, values);
  await stage.service.control('pick-up');
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  await expect.poll(agent.session, { interval: 10 }).toMatchObject({ state: { status: AgentStatus.BusyOnCall } });
  return id;
}

/** The agent calls that number, which lets it ring or answers as the service is set. */
export async function dialOut(agent: TestAgent, phoneNumber = '+1 415 555 0177') {
  const requestId = crypto.randomUUID();
  agent.dispatch(outboundActions.startDiallingOutRequested(undefined));
  await agent.expect(selectDestinations).not.toEqual([]);
  agent.dispatch(outboundActions.outboundCallRequested({ requestId, phoneNumber }));
  await agent.expect(() => agent.actions.some(callStateActions.setOutboundCallInitiated.match)).toBe(true);
  return requestId;
}

/** On an inbound call. */
export async function consult(agent: TestAgent) {
  agent.host.showTransfer$.next(undefined);
  await agent.expect(selectTransferConferenceCallerId).toBeDefined();
  const transferType = 'CONTROLLED_START';
  const { phoneNumber: chosenNumber } = people.lucia;
  const parties = { caller: agent.select(selectFirstCaller), callerId: agent.select(selectTransferConferenceCallerId) };
  agent.dispatch(callForwardActions.setTransferType(transferType));
  agent.dispatch(callForwardActions.forwardInboundCallToThirdParty({ ...parties, chosenNumber, transferType }));
}

export function addColleague(agent: TestAgent) {
  agent.dispatch(callStateActions.setConferenceMode());
  agent.dispatch(callConferenceActions.addFirstCaller({ attemptedNumber: people.lucia.phoneNumber }));
}

export async function expectWrapUp(agent: TestAgent) {
  await expect.poll(() => agent.select(selectCurrentStatusName), afterEnding).toBe(AgentStatus.BusyWrappingUp);
  expect(agent.select(selectFirstCallMode)).toBe(CallMode.Ended);
}

/** The backend fails until `step` has ended. */
export async function whileRefused(stage: ContactCenter, step: () => Promise<unknown>) {
  await stage.service.control('outage', { area: 'proxy', kind: '500' });
  await step();
  await stage.service.control('outage', { kind: 'off' });
}

/** Store and service say the same of the call that goes on. */
export async function expectAgreement(stage: ContactCenter, agent: TestAgent) {
  const differences = async () => {
    const talk = (await latestCall(stage))?.talk;
    const { firstCall, secondCall } = agent.select(selectCallState);
    // As the call bar says it: the agent talks to one of the two parties.
    const isCallerWaiting = secondCall.mode ? !secondCall.isOnHold.value : firstCall.isOnHold.value;
    const compared = {
      isOnHold: [isCallerWaiting, talk?.isOnHold],
      isMuted: [firstCall.isMuted.value, talk?.isMuted],
      isRecording: [firstCall.isRecording.value, talk?.isRecording && (!!talk.second || !talk.isOnHold)],
      secondCall: [!!secondCall.mode, !!talk?.second],
      // Only the hubs tell it.
      secondCallId: [secondCall.callId ?? talk?.second?.id, talk?.second?.id],
      isSecondOnHold: [secondCall.isOnHold.value, !!talk?.second?.isOnHold],
      guests: [Math.max(0, agent.select(selectConferenceParticipantCount) - 2), talk?.guests.length],
    };
    return Object.entries(compared).filter(([, [inStore, inService]]) => inStore !== inService);
  };
  await expect.poll(differences, afterEnding).toEqual([]);
}

/** Nothing of the former call is left in the way, or in the new one. */
export async function expectNextCallToWork(stage: ContactCenter, agent: TestAgent) {
  await answerCall(stage, agent, { from: 'Henrik Aalto' });
  await expectAgreement(stage, agent);
  expect(agent.select((state) => state)).toMatchObject({
    app: { isShowSpinner: false },
    callState: { serverInitiatedCallers: undefined },
    callForward: { transferType: 'BLIND', inProgress: false },
    callConference: { participants: { value: [] }, prospectiveParticipant: { isAttemptingToAdd: false } },
  });
}
