/*
 * Plays one long story in the rendered views: a telephone link, a refused call, another try, a
 * connected call and a transfer. Each step builds on the state that the one before has left, so
 * their order matters.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { CallMode } from '../../model';
import {
  callStateActions,
  outboundActions,
  selectCallerIdState,
  selectCallState,
  selectDefaultCallerId,
  selectDestinationSearchText,
  selectDestinations,
} from '../../state';
import { whileRefused } from '../../testing/calls';
import { startAgent, useContactCenter } from '../../testing/start-agent';

const stage = useContactCenter();
/**
 * Raises the wait of the `findBy` queries from Testing Library's default of one second to ten.
 */
const patiently = { timeout: 10_000 };

test("a telephone link's number is offered each time, dialled anew after a refusal, and in no other search", async () => {
  const user = userEvent.setup();
  const agent = await startAgent(stage, { views: true });
  await stage.service.control('call-settings', { ringMs: 30 });
  await agent.expect(selectDefaultCallerId).toBeDefined();
  const searchBox = () => screen.findByRole('textbox', { name: 'Destinations or phone number' }, patiently);
  agent.host.telLinkPhoneNumber$.next('+1 999 000 1234');
  await screen.findByRole('option', { name: /\+19990001234/ }, patiently);
  await user.clear(await searchBox());
  await agent.expect(selectDestinationSearchText).toBe('');
  // The same number comes a second time after the box was cleared, so a link skipped as unchanged
  // would fail here.
  agent.host.telLinkPhoneNumber$.next('+1 999 000 1234');
  await user.click(await screen.findByRole('option', { name: /\+19990001234/ }, patiently));

  // Choosing earlier could let the caller ID that is still being set replace the agent's choice.
  await agent.expect((state) => selectCallerIdState(state).isReady).toBe(true);
  await user.click(screen.getByRole('combobox', { name: 'Caller ID' }));
  await user.click(await screen.findByRole('option', { name: /Halden Billing/ }, patiently));
  await whileRefused(stage, async () => {
    await user.click(await screen.findByRole('button', { name: 'Make call' }, patiently));
    await screen.findByText('Something went wrong setting up an outbound call', {}, patiently);
  });
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await user.click(await screen.findByRole('option', { name: /\+19990001234/ }, patiently));
  await agent.expect(selectDestinations).not.toEqual([]);
  // A double click must give one request. With the refused one that makes two, and both carry the
  // caller ID chosen before the refusal.
  await user.dblClick(await screen.findByRole('button', { name: 'Make call' }, patiently));

  await agent.expect((state) => selectCallState(state).firstCall).toMatchObject({ mode: CallMode.Active });
  const dialled = { payload: { phoneNumber: '+19990001234', callingName: 'Halden Billing' } };
  expect(agent.actions.filter(outboundActions.outboundCallRequested.match)).toMatchObject([dialled, dialled]);

  agent.dispatch(callStateActions.setTransferMode());
  expect(await searchBox()).toHaveProperty('value', '');
});
