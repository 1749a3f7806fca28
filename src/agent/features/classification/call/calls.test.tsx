/*
 * Drives the agent's screen through calls that a controllable service places, and checks which
 * classification reaches the centre, for which call, and what stays behind for the next one. A
 * test steers the service with stage.service.control, acts as the agent through the page, and then
 * looks at the store or at what was saved. Order matters: a call is answered and its
 * classification active before anything is typed, and the call is hung up before the form is
 * closed. Outages and status changes are slotted between those steps, so each wait pins down which
 * side of an event the next step falls on.
 */
import { screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { describe, expect, test } from 'vitest';
import type { ControlValues } from '../../../../../service/controls/controls';
import { AgentStatus } from '../../../model';
import {
  agentStatusActions,
  availablePayload,
  CLASSIFICATION_NOT_SAVED,
  callStateActions,
  selectActiveTab,
  selectCallSummary,
  selectClassification,
  selectCurrentDisposition,
  selectCurrentStatusName,
  selectError,
} from '../../../state';
import { answerCall, expectWrapUp, ringAgent, whileRefused } from '../../../testing/calls';
import { startAgent, type TestAgent, useContactCenter } from '../../../testing/start-agent';
import { clearSession } from '../../session';

const stage = useContactCenter();
/**
 * Asks the centre anew at each call, so expect.poll(saved) sees a classification that arrives
 * after polling began.
 */
const saved = async () => (await stage.center()).classifications;
const find = (role: string, name: string | RegExp) => screen.findByRole(role, { name }, { timeout: 10_000 });
const press = async (name: string) => userEvent.click(await find('button', name));
const notes = () => find('textbox', /^Interaction notes/);

/**
 * Returns once the store holds this call's classification as the active one, so notes typed next
 * belong to the right call. The caller decides when to run wrapUp, which hangs up, waits for the
 * wrap-up and opens the form's tab.
 */
async function onCall(values?: ControlValues<'queue-call'>) {
  const agent = await startAgent(stage, { views: true, features: ['aiClassificationNotes'] });
  const id = await answerCall(stage, agent, values);
  await agent.expect(selectClassification).toMatchObject({ isActive: { callId: id } });
  async function wrapUp() {
    await stage.service.control('hang-up');
    await expectWrapUp(agent);
    await userEvent.click(await find('tab', 'Classification'));
  }
  return { ...agent, id, wrapUp };
}

/**
 * The field must already be on the page, since querySelector doesn't wait as find does. The option
 * is then looked up by its name in the whole document, not within the field.
 */
async function choose(field: string, option: string) {
  await userEvent.click(document.querySelector(`#${field}-container [tabindex="0"]`) as Element);
  await userEvent.click(await find('option', option));
}

test('the details show the call’s information as text with their links, and what the last call was about', async () => {
  await onCall({ info: '<b>Order</b> at www.a.example http: javascript:run()' });
  const information = document.getElementById('call-details');
  expect(information?.textContent).toBe('<b>Order</b> at https://www.a.example/ http: javascript:run()');
  // Exactly one link may come out: the bare www host gains a scheme and a slash, while the lone
  // "http:" and the "javascript:" text stay plain.
  expect([...(information?.querySelectorAll('a') ?? [])].map(({ href }) => href)).toEqual(['https://www.a.example/']);
  expect((await screen.findByText(/^Asked why/)).closest('[data-qa="call-summary"]')?.textContent).toMatch(
    /Noor Haddad.*4m/,
  );
  expect(await find('button', 'You can close the interaction after the call is ended')).toHaveProperty(
    'disabled',
    true,
  );
});

test('a mandatory classification keeps the call open until it is whole', async () => {
  await stage.service.control('classification', { mode: 'MANDATORY' });
  const agent = await onCall();
  await agent.wrapUp();
  await choose('client-type', 'Prospect');
  await choose('resolution', 'Solved');
  await choose('main-subject', 'Invoice');
  await choose('sub-subject', 'Copy needed');
  await find('button', 'Close and go available');
  // Changing the main subject makes a form that could be closed a moment ago incomplete again.
  // Complaint then suffices with nothing chosen below it.
  await choose('main-subject', 'Fault');
  expect(await find('button', 'Fill in mandatory fields')).toHaveProperty('disabled', true);
  await choose('main-subject', 'Complaint');
  await press('Close and go available');

  await expect.poll(saved).toHaveLength(1);
  // The agent set no flag, so the reason comes from a chosen item: resolution is searched first
  // but Solved raises none, no sub-subject is left, and the main subject gives "** " plus
  // "Complaint".
  expect(await saved()).toMatchObject([
    { id: agent.id, channel: 'inbound', disposition: { resolution: 'Solved', flagToSupervisorReason: '** Complaint' } },
  ]);
  // toMatchObject overlooks extra properties, so a "Copy needed" left over from Invoice would pass
  // unnoticed without this check.
  expect((await saved())[0]?.disposition).not.toHaveProperty('subSubject');
  expect([agent.select(selectActiveTab), agent.select(selectCurrentStatusName)]).toEqual([
    'monitoring',
    AgentStatus.Available,
  ]);
});

test('a call whose settings could not be loaded is classified once they come', async () => {
  const agent = await startAgent(stage, { views: true });
  const id = await ringAgent(stage, agent);
  await whileRefused(stage, async () => {
    await stage.service.control('pick-up');
    // The failure has to be logged before the hang-up; otherwise the refusal could end before the
    // settings were ever asked for.
    await agent.expect(() => agent.logged('error')).toContain('Error in getClassification');
    await stage.service.control('hang-up');
    await expectWrapUp(agent);
  });
  await userEvent.click(await find('button', 'Go to classification'));
  await userEvent.type(await notes(), 'late');
  await press('Close and go available');
  await expect.poll(saved).toMatchObject([{ id, disposition: { notes: 'late' } }]);
});

test('a classification outlasts an outage, is reported meanwhile, and leaves the next call’s alone', async () => {
  const agent = await onCall();
  await agent.wrapUp();
  await userEvent.type(await notes(), 'first');
  // The outage begins after the form is filled and before it is closed, so that it is the save
  // that fails.
  await stage.service.control('outage', { area: 'classification', kind: '500' });
  await press('Close and go available');
  await agent.expect(selectError).toMatchObject({ show: true, message: CLASSIFICATION_NOT_SAVED });

  // The next call is answered while the first classification is still unsent, so two sets of notes
  // exist at once: "first" waiting and "second" in the form. Sending the one must neither pick up
  // nor clear the other.
  await answerCall(stage, agent);
  await userEvent.click(await find('tab', 'Classification'));
  await userEvent.type(await notes(), 'second');
  await stage.service.control('outage', { kind: 'off' });
  await expect.poll(saved).toMatchObject([{ id: agent.id, disposition: { notes: 'first' } }]);
  await agent.expect(selectError).toMatchObject({ show: false });
  expect(agent.select(selectCurrentDisposition).notes).toBe('second');
});

test('a classification that still waits to be sent again goes before the session ends', async () => {
  const agent = await onCall();
  await agent.wrapUp();
  await userEvent.type(await notes(), 'last');
  await stage.service.control('outage', { area: 'classification', kind: '500' });
  await press('Close and go available');
  await agent.expect(selectError).toMatchObject({ show: true, message: CLASSIFICATION_NOT_SAVED });
  await stage.service.control('outage', { kind: 'off' });
  await clearSession();
  await expect.poll(saved).toMatchObject([{ id: agent.id, disposition: { notes: 'last' } }]);
});

test('notes that a supervisor cuts short are saved, and no failure bothers the agent, who can’t mend it', async () => {
  const agent = await onCall();
  await agent.wrapUp();
  await userEvent.type(await notes(), 'Promised');
  await stage.service.control('outage', { area: 'classification', kind: '500' });
  await stage.service.control('agent-status', { status: 'Available' });
  await agent.expect(selectCurrentStatusName).toBe(AgentStatus.Available);
  const failures = () => agent.logged('error').filter((message) => message === 'Error in saveDispositionData');
  // Two logged failures mean the save was tried again after the first refusal. Only then does the
  // missing error message say anything.
  await expect.poll(failures, { timeout: 5000 }).toHaveLength(2);
  expect(agent.select(selectError)).toMatchObject({ show: false });
  await stage.service.control('outage', { kind: 'off' });
  await expect.poll(saved).toMatchObject([{ id: agent.id, channel: 'inbound', disposition: { notes: 'Promised' } }]);
});

// Each row holds the status the supervisor sets, the one the agent ends up in, and the id of an
// element that shows the new view is there. Available turns into BusyChatting because a chat is
// already queued.
test.each([
  ['Available', AgentStatus.BusyChatting, 'agent-input'],
  ['BusyOnBreak', AgentStatus.BusyOnBreak, 'quick-switch'],
] as const)('what is still being typed when a supervisor sets %s goes nowhere', async (status, next, appearing) => {
  const agent = await onCall();
  await agent.wrapUp();
  await stage.service.control('queue-chat');
  const user = userEvent.setup();
  await user.type(await notes(), 'Such ');
  // Not awaited, so that typing goes on while the status changes. The loop stops only when both
  // the store and the page have switched.
  void stage.service.control('agent-status', { status });
  while (agent.select(selectCurrentStatusName) !== next || !document.getElementById(appearing))
    await user.keyboard('a pain ');
  // Had the new view taken the focus, these keys and the Enter would land in it.
  await user.keyboard('to deal with{Enter}');
  expect([document.activeElement, agent.select(selectCurrentStatusName)]).toEqual([document.body, next]);
});

test('a scheduled call brings its notes, once', async () => {
  const agent = await onCall({ kind: 'scheduled', notes: 'Promised' });
  await userEvent.type(await notes(), ' and done');
  // Setting the call state again must not bring the notes in a second time, nor overwrite what was
  // typed after them.
  agent.dispatch(callStateActions.setOnCall('outbound'));
  await agent.wrapUp();
  expect(await notes()).toHaveProperty('value', 'Promised and done');
});

test('generated notes follow the agent’s own, and only those of this call', async () => {
  const agent = await onCall({ assist: 'on' });
  await agent.wrapUp();
  await userEvent.type(await notes(), 'Mine');
  await press('Generate');
  // Carries another work item's id and arrives while this call's summary is awaited. If it were
  // accepted, "Foreign" would stand under the summary heading and the pattern below would fail.
  const foreign = { workItemId: 'other', workItemTypeId: 1, success: true, data: { summary: 'Foreign' } };
  await stage.service.control('hub-event', {
    hub: 'AgentHub',
    event: 'TranscriptionSummaryResult',
    arguments: JSON.stringify([foreign]),
  });
  await agent
    .expect((state) => selectCurrentDisposition(state).notes)
    .toMatch(/^Mine\n\nAI Summary:\nMaya Castellanos.*Next actions:\n1 - /s);
  const button = await find('button', 'Generate');
  // The button is marked with aria-disabled, which lets it keep the focus; a truly disabled button
  // could not hold it.
  expect([button.ariaDisabled, document.activeElement]).toEqual(['true', button]);
});

test('the numbers of a client type that was taken back are not saved', async () => {
  const agent = await onCall();
  await agent.wrapUp();
  await choose('client-type', 'Customer');
  await userEvent.type(await find('textbox', /^Account #/), '20-4821');
  await choose('client-type', 'None');
  await press('Close and go available');
  await expect.poll(saved).toHaveLength(1);
  expect((await saved())[0]?.disposition).not.toHaveProperty('accountNumber');
});

describe('the next call gets nothing', () => {
  async function expectEmptyForm(agent: TestAgent) {
    const callId = await answerCall(stage, agent, { from: 'Henrik Aalto', assist: 'on' });
    // Without this wait the checks could read the form before the new call's classification has
    // replaced the old one.
    await agent.expect(selectClassification).toMatchObject({ isActive: { callId } });
    await userEvent.click(await find('tab', 'Classification'));
    expect(await notes()).toMatchObject({ value: '', disabled: false });
    expect(document.getElementById('generated-notes-warning')).toBeNull();
  }

  test('of generated notes whose wrap-up a supervisor has ended', async () => {
    const agent = await onCall({ assist: 'on' });
    await agent.wrapUp();
    await press('Generate');
    await stage.service.control('agent-status', { status: 'Available' });
    // The summary must have arrived before the next call starts, or the empty form would prove
    // nothing about late results.
    await agent.expect(() => agent.logged('info')).toContain('[TranscriptionSummaryResult]');
    await expectEmptyForm(agent);
  });

  test('of a scheduled call that was not to be classified', async () => {
    const agent = await startAgent(stage, { views: true });
    await stage.service.control('classification', { mode: 'DISABLED' });
    await answerCall(stage, agent, { kind: 'scheduled', notes: 'Promised' });
    await stage.service.control('hang-up');
    await expectWrapUp(agent);
    await press('Close and go available');
    // Classification is switched on again so that the next call has a form in which leftover notes
    // could show.
    await stage.service.control('classification', { mode: 'OPTIONAL' });
    await expectEmptyForm(agent);
  });

  test('of a summary that comes after its caller has gone', async () => {
    const agent = await startAgent(stage);
    await ringAgent(stage, agent);
    await stage.service.control('outage', { area: 'proxy', kind: 'slow', seconds: 60 });
    await stage.service.control('pick-up');
    // Makes sure the summary request is under way before the caller hangs up; the slow proxy keeps
    // it pending.
    await agent.expect(selectCallSummary).toMatchObject({ isLoading: true });
    await stage.service.control('hang-up');
    await expectWrapUp(agent);
    agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));
    await stage.service.control('outage', { kind: 'off' });
    await ringAgent(stage, agent, { from: 'Henrik Aalto' });
    // The second call only rings, so no summary of its own is loading. toEqual also fails on any
    // further defined key, which is how a summary left from the first caller would show.
    expect(agent.select(selectCallSummary)).toEqual({ isLoading: false, isInError: false });
  });
});
