/*
 * Checks the transfer view against a prepared store: which actions a click dispatches for each
 * direction and destination, what a warm transfer carries, and how the error flag swaps the picker
 * for the failure card. Each test starts from renderTransfer, which puts a call, a form with one
 * field and a chosen destination in place.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { CallDirection, Destination } from '../../model';
import {
  callDestinationsActions,
  callStateActions,
  callForwardActions as forward,
  callTransferActions as transfer,
} from '../../state';
import { byId, renderView } from '../../testing/render-view';
import { TransferRoute } from './transfer-route';

/**
 * IVRs and queues are selected through another action than contacts, which also need a number and
 * its type. The only control has no value, so its saved data comes out as an empty string.
 */
function renderTransfer(direction: CallDirection, destinationType: Destination['destinationType']) {
  const chosen = { id: '7', name: 'Sales', destinationType, number: '417' };
  return renderView(<TransferRoute />, {
    before: [
      callStateActions.setIncomingCall({ caller: { callId: 'call' }, direction }),
      transfer.setTransferTemplateSucceeded({
        controls: [{ id: 4, label: 'Notes', controlTypeId: 2, persistenceIndex: 1 }],
      }),
      transfer.updateValidation(),
      ['IVR', 'Queues'].includes(destinationType)
        ? callDestinationsActions.setSelectedAutomatedDestination(chosen)
        : callDestinationsActions.setSelected({ contact: chosen, number: '417', type: 'landline' }),
    ],
  });
}

// Each row lists the exact actions in order. For an inbound queue or an IVR the save is only
// handed over as onSuccess, so it does not show up here.
test.each<[CallDirection, Destination['destinationType'], { type: string }[]]>([
  ['inbound', 'Agents', [transfer.setInboundDataSaveRequested, forward.forwardInboundCallToThirdParty]],
  ['outbound', 'Company', [forward.forwardOutboundCallToThirdParty]],
  ['inbound', 'Queues', [forward.forwardInboundCallToAutomatedDestination]],
  ['outbound', 'IVR', [forward.forwardOutboundCallToAutomatedDestination]],
  ['outbound', 'Queues', [transfer.setOutboundDataSaveRequested]],
])('an %s call that goes to %s', async (direction, type, expected) => {
  const { user, actions } = renderTransfer(direction, type);
  // Emptied in place to drop the actions of the set-up; a new array would not receive the later
  // ones.
  actions.length = 0;
  await user.click(byId('complete-call-transfer'));
  expect(actions.map(({ type }) => type)).toEqual(expected.map(({ type }) => type));
});

test('a warm transfer begins with the information as it stands', async () => {
  const { user, actions, store } = renderTransfer('inbound', 'Agents');
  await user.click(screen.getByRole('radio', { name: 'Warm transfer' }));
  await user.click(screen.getByRole('button', { name: 'Begin transfer' }));
  // The save for an agent is dispatched first, so the last action is the forward.
  expect(actions.at(-1)?.payload).toMatchObject({ transferType: 'CONTROLLED_START', chosenNumber: '417' });
  expect(store.getState().callTransfer.saveInbound.value).toEqual({
    callId: 'call',
    clientTransferInformationFieldDataList: [
      { data: '', fieldId: 4, fieldName: 'Notes', fieldTypeId: 2, persistenceIndex: 1 },
    ],
  });
});

test('a failed set-up replaces the picker until it is over', () => {
  const { dispatch, container } = renderTransfer('inbound', 'IVR');
  dispatch(transfer.setIsCallTransferInError(true));
  // Comparing the whole text shows that the picker has gone, not only that the card has come.
  expect(container.textContent).toBe('Transfer failed');
  dispatch(transfer.setIsCallTransferInError(false));
  screen.getByRole('button', { name: 'Complete call' });
});
