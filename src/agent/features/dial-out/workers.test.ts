/*
 * Plays dial-outs against the test service, begun by the agent, by a telephone link or by the
 * server, with refusals, aborts and missing news among them. Host streams and actions set things
 * going, `stage.service.control` makes the service ring, hang up, slow down or send a hub event,
 * and the tests wait for what the selectors show.
 */
import { screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { people } from '../../../../service/accounts/people';
import { AgentRoute, AgentStatus, CallMode, ServerInitiatedCallType } from '../../model';
import {
  outboundActions as actions,
  agentStatusActions,
  availablePayload,
  callDestinationsActions,
  callStateActions,
  selectActiveTab,
  selectCurrentStatusName,
  selectDestinationSearchText,
  selectDestinations,
  selectError,
  selectFirstCallDirection,
  selectFirstCaller,
  selectFirstCallMode,
  selectIsDialoutInError,
  selectServerInitiatedCallers,
  selectServerInitiatedDialoutInfo,
  selectToast,
} from '../../state';
import {
  answerCall,
  dialOut,
  expectNextCallToWork,
  expectWrapUp,
  latestCall,
  ringAgent,
  whileRefused,
} from '../../testing/calls';
import { startAgent, type TestAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
/**
 * A short time such as 10 or 30 lets a call run its course quickly, while 40 000 keeps it ringing
 * as long as a test looks at it.
 */
const answerAfter = (ringMs: number) => stage.service.control('call-settings', { ringMs });

/**
 * The common end of a dial-out that came to nothing. Only the tab is awaited; status and caller
 * are read at once, so they must have been reset by the time the tab changes.
 */
async function expectOnDashboard(agent: TestAgent) {
  await agent.expect(selectActiveTab).toBe(AgentRoute.Statistics);
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.NotSet);
  expect(agent.select(selectFirstCaller)).toEqual({});
  expect(await latestCall(stage)).toMatchObject({ stage: 'ended' });
}

test('a telephone link leads to dialling; after a refusal the agent tries again and reaches the contact', async () => {
  const agent = await startAgent(stage, { views: true });
  await answerAfter(30);
  const { phoneNumber, displayName } = people.lucia;
  agent.host.telLinkPhoneNumber$.next(phoneNumber);
  await agent.expect(selectDestinations).toContainEqual(expect.objectContaining({ name: displayName }));
  expect(agent.select(selectDestinationSearchText)).toBe(phoneNumber);
  expect(agent.host.navigate).toHaveBeenLastCalledWith(AgentRoute.OutboundCall);
  // Kept from before the refusal, which empties the list, and selected again for the second
  // attempt.
  const contact = agent.select(selectDestinations).find(({ name }) => name === displayName);

  await whileRefused(stage, async () => {
    agent.dispatch(actions.outboundCallRequested({ requestId: 'first', phoneNumber }));
    await agent.expect(selectIsDialoutInError).toBe(true);
  });
  // The button exists only because this agent was started with `views`.
  (await screen.findByRole('button', { name: 'Try again' })).click();
  await agent.expect(selectDestinations).toContainEqual(expect.objectContaining({ name: displayName }));
  agent.dispatch(callDestinationsActions.setSelected({ contact, number: phoneNumber }));
  agent.dispatch(actions.outboundCallRequested({ requestId: 'second', phoneNumber }));
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.BusyOnCall);
  // The call takes its id from the request, so `second` proves that this is the new attempt and
  // nothing left of the first.
  expect(agent.select(selectFirstCaller)).toMatchObject({ callId: 'second', name: displayName });
});

test('a telephone link leaves a call and its wrap-up alone, and says why', async () => {
  const agent = await startAgent(stage);
  await answerCall(stage, agent);
  // This link comes during the call and the next one during the wrap-up. The empty search text at
  // the end shows that neither got through.
  agent.host.telLinkPhoneNumber$.next('+1 415 555 0177');
  await stage.service.control('hang-up');
  await expectWrapUp(agent);

  agent.host.telLinkPhoneNumber$.next('+1 415 555 0177');
  await agent.expect(selectToast).toMatchObject({ text: expect.stringContaining('Close the current interaction') });
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.BusyWrappingUp);
  expect(agent.select(selectDestinationSearchText)).toBe('');
});

test('a telephone link without a number is told of, and takes the one before out of the search', async () => {
  const agent = await startAgent(stage);
  // Nobody is dialling yet, so the start ends after the message and the status stays `NotSet`.
  agent.host.telLinkPhoneNumber$.next('');
  await agent.expect(selectToast).toMatchObject({ text: expect.stringContaining('no phone number to dial') });
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.NotSet);

  agent.host.telLinkPhoneNumber$.next('+1 415 555 0177');
  await agent.expect(selectDestinationSearchText).toBe('+1 415 555 0177');
  // Now the agent is dialling out, and the same empty link goes on to replace the number in the
  // search.
  agent.host.telLinkPhoneNumber$.next('');
  await agent.expect(selectDestinationSearchText).toBe('');
});

test('a dial-out that the agent aborts ends in NotSet without an error', async () => {
  const agent = await startAgent(stage);
  // The long ring makes sure that the abort meets a call nobody has answered.
  await answerAfter(40_000);
  agent.host.endCallRequested$.next(await dialOut(agent));
  await expectOnDashboard(agent);
  expect(agent.select(selectError).show).toBe(false);
  await expectNextCallToWork(stage, agent);
});

/**
 * Sends the end of a dial-out by hand, for news that the service wouldn't send at that moment. The
 * event's arguments travel as the JSON text of an array, here with the outcome as its one element.
 */
const endDialout = (outcome: { Success: boolean; ErrorText?: string }) =>
  stage.service.control('hub-event', {
    hub: 'AgentHub',
    event: 'endDialout',
    arguments: JSON.stringify([outcome]),
  });

test('a dial-out whose end was never heard of can still be cancelled, and its late news changes nothing', async () => {
  const agent = await startAgent(stage);
  agent.dispatch(actions.startDiallingOutRequested(undefined));
  // Only the store learns of this call. The service has none with the id `gone`, so no news of its
  // end can be expected.
  agent.dispatch(callStateActions.setOutboundCallInitiated({ callId: 'gone' }));
  agent.host.endCallRequested$.next('gone');
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.NotSet);
  expect(agent.select(selectFirstCallMode)).toBeUndefined();

  // With the agent available again, a late failure that still counted would show as a change of
  // status.
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  await endDialout({ Success: false, ErrorText: 'OperationAborted' });
  // The log line proves that the event has arrived. Without this wait, the check of the status
  // could pass too early.
  await agent.expect(() => agent.logged('info').join()).toContain('outbound call: missed');
  expect(agent.select(selectCurrentStatusName)).toBe(AgentStatus.Available);
});

test('a dial-out whose beginning was never heard of shows whom the agent talks to', async () => {
  const agent = await startAgent(stage);
  agent.dispatch(actions.startDiallingOutRequested(undefined));
  // Slows the answer to the request down, so that the news of success overtakes it.
  await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
  agent.dispatch(actions.outboundCallRequested({ requestId: 'unheard', phoneNumber: '+1 415 555 0177' }));
  await endDialout({ Success: true });
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);
  // The id and the number can only come from the request itself, as nothing else has been heard of
  // the call.
  expect(agent.select(selectFirstCaller)).toEqual({ callId: 'unheard', number: '+1 415 555 0177' });
});

test.each([
  ['LineIsBusy', people.elena],
  ['RingNoAnswer', people.jonas],
])('a dial-out that ends in %s says so', async (message, { phoneNumber }) => {
  const agent = await startAgent(stage);
  await answerAfter(10);
  await dialOut(agent, phoneNumber);
  await agent.expect(selectError).toMatchObject({ message });
  await expectOnDashboard(agent);
});

// The columns are the kind of call, the mode it shows and the agent's status. Only click-to-dial
// makes the agent busy at once; the other two are offers that leave the agent available.
test.each([
  ['callback', CallMode.IncomingCallback, AgentStatus.Available],
  ['scheduled', CallMode.IncomingScheduledCall, AgentStatus.Available],
  ['click-to-dial', CallMode.Dialing, AgentStatus.BusyDialingOut],
] as const)(
  'a %s call shows with its page, and leaves nothing when it comes to nothing',
  async (kind, mode, status) => {
    // Stands in for the browser's `open`, so that no window appears and the address can be
    // checked.
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    onTestFinished(() => open.mockRestore());
    const agent = await startAgent(stage);
    await answerAfter(40_000);
    await ringAgent(stage, agent, { kind, page: 'https://crm.example/7' });
    await agent.expect(selectActiveTab).toBe(AgentRoute.CallDetails);
    expect([agent.select(selectFirstCallMode), agent.select(selectCurrentStatusName)]).toEqual([mode, status]);
    // Repeats the offer under the ids of the session and the call in hand. The logged error shows
    // that the repetition was dealt with; there must still be one request for details and one
    // opened page.
    const offer = { SessionId: (await agent.session())?.id, RequestId: agent.select(selectFirstCaller).callId };
    await stage.service.control('hub-event', {
      hub: 'AgentHub',
      event: 'beginServerInitiatedDialout',
      arguments: JSON.stringify([offer]),
    });
    const infoRequests = () => agent.actions.filter(actions.setServerInitiatedDialoutInfoRequested.match);
    await agent.expect(() => agent.logged('error').join()).toContain("Can't acknowledge server initiated");
    expect(infoRequests()).toHaveLength(1);
    expect(open).toHaveBeenCalledExactlyOnceWith('https://crm.example/7', '_blank', 'noopener,noreferrer');

    await stage.service.control('hang-up');
    await expectOnDashboard(agent);
    expect(agent.select(selectServerInitiatedDialoutInfo).value).toBeUndefined();
    await expectNextCallToWork(stage, agent);
  },
);

test('a callback that is picked up before its details come stays active', async () => {
  const agent = await startAgent(stage);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
  // Waits until the service too has the agent as available, before it is given a call to hand out.
  await expect.poll(agent.session).toMatchObject({ state: { status: AgentStatus.Available } });
  // Holds the details back, so that the pick-up comes first.
  await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
  await stage.service.control('queue-call', { kind: 'callback' });
  // The announcement alone fills the callers; their type comes later with the details.
  await agent.expect(selectServerInitiatedCallers).toBeDefined();
  await stage.service.control('pick-up');
  await agent.expect(selectFirstCallMode).toBe(CallMode.Active);

  await stage.service.control('outage', { kind: 'off' });
  // The type shows that the details have come. Taken by themselves they would make this an
  // incoming callback, but the mode from the pick-up must stand.
  await agent.expect(selectServerInitiatedCallers).toMatchObject({ type: ServerInitiatedCallType.CallbackCall });
  expect([agent.select(selectFirstCallMode), agent.select(selectFirstCallDirection)]).toEqual([
    CallMode.Active,
    'outbound',
  ]);
});
