/*
 * Runs the call, conference, dial-out, forward and transfer-data APIs against a scripted proxy
 * that answers with fixed data. A test first starts the proxy, then calls an API, and checks
 * either the recorded request bodies or the answer as the API maps it. The sample forward is
 * complete and blind, and the tests spread their changes over it.
 */
import { expect, test } from 'vitest';
import { TransferDataEntryMode, TransferStatusMode } from '../model';
import type { CallerId } from '../state';
import { startScriptedProxy } from '../testing/scripted-proxy';
import { CallControlApi, ConferenceApi, DialoutApi, ForwardApi, type NumberForward, TransferDataApi } from '.';

const answering = (data: unknown) => startScriptedProxy(() => ({ data }));

const callerId: CallerId = { id: 'a', callingName: 'Team', callingNumber: '100', callerIdType: 'Team' };
const forward: NumberForward = {
  caller: { callId: 'c', name: 'Maya', number: '200' },
  callerId,
  transferMode: 'BLIND',
  destinationNumber: '300',
  transferStatusMode: TransferStatusMode.Legacy,
};

// Each row pairs changes to the sample forward with the body members they must produce. Legacy and
// an undefined mode both put 1 in the destination, while Check puts 0. A forward's time-out of 0
// is replaced by 45,000, but 9 goes out as given. The id 'callersId' swaps the team's name and
// number for the caller's own.
test.each<[Partial<NumberForward>, object]>([
  [{ timeout: 0 }, { orgName: 'Team', orgNumber: '100', dstNumber: '$xfer-P-1-300$', timeout: 45_000 }],
  [
    { transferStatusMode: TransferStatusMode.Check, timeout: 9 },
    { dstNumber: '$xfer-P-0-300$', timeout: 9 },
  ],
  [{ transferStatusMode: undefined }, { dstNumber: '$xfer-P-1-300$' }],
  [{ callerId: { ...callerId, id: 'callersId' } }, { orgName: 'Maya', orgNumber: '200' }],
])('a forward with %j sends %j', async (changes, body) => {
  const { requests } = await answering(null);
  await ForwardApi.outboundToThirdParty('s', { ...forward, ...changes });
  // An array matches here only at equal length, so this also proves that exactly one request went
  // out.
  expect(requests.map((request) => JSON.parse(request.body))).toMatchObject([body]);
});

test('an inbound forward without a status mode is never sent', async () => {
  const { requests } = await answering(null);
  const sending = ForwardApi.inboundToThirdParty('s', { ...forward, transferStatusMode: undefined });
  await expect(sending).rejects.toThrow('to inboundToThirdParty');
  expect(requests).toEqual([]);
});

// Conference legs differ from forwards here: a forward replaces a time-out of 0, a conference leg
// sends it.
test('a conference leg keeps a time-out of 0, and gets one when it has none', async () => {
  const { requests } = await answering(null);
  await ConferenceApi.prepare('s', { destPhoneNumber: '300', milliSecondsTimeout: 0 });
  await ConferenceApi.prepareIvr('s', { ivrId: 1 });
  expect(requests.map(({ body }) => JSON.parse(body).milliSecondsTimeout)).toEqual([0, 45_000]);
});

test('what has no name or no id is dropped, and an unknown transaction has no type', async () => {
  // One answer serves both calls below: the second row has neither name nor ivrId, so the agent
  // list and the IVR list both drop it.
  await answering([{ name: 'Noor', ivrId: 7 }, { ivrName: 'Nameless agent, IVR without an id' }]);
  const { agents, destinations } = await CallControlApi.getAvailableAgents('s');
  // The id is newly generated in each run, so the destination is compared with its agent and not
  // with a constant.
  expect(destinations).toMatchObject([{ id: agents[0]?.id, name: 'Noor' }]);
  expect((await CallControlApi.getSecondLevelIvrs('s')).destinations).toMatchObject([{ id: '7' }]);

  // A plain object inherits a member called 'constructor', so a lookup table made of one would
  // find a value here; the Map gives undefined.
  await answering({
    trnName: 'constructor',
    dataEntryMode: 'MANDATORY',
    clientTransferInformationFieldDefinitionList: [{ controlLabel: 'Lost' }, { id: 1, controlLabel: 'Kept' }],
  });
  expect(await TransferDataApi.getTransferTemplate('s')).toMatchObject({
    dataEntryMode: TransferDataEntryMode.MANDATORY,
    controls: [{ label: 'Kept' }],
  });
  expect(await DialoutApi.getServerInitiatedDialoutInfo('s', 'c')).toHaveProperty('type', undefined);
});
