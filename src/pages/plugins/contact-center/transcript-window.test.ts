/*
 * Runs the transcript window against a store of the agent application and checks when it closes. A
 * call is taken, its transcript shown and the call ended; the close event may come only when the
 * agent is available again, and not at all if another transcript was opened meanwhile.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import * as agent from '#agent';
import { TranscriptsNotificationEvents } from '#shared/channels/transcripts';
import { PluginStage } from '../testing/plugin-stage';
import { TranscriptsApi } from '../transcripts/transcripts-api';
import { injectTranscriptWindow } from './transcript-window';

test.each([
  ['closes with it', undefined, ['maya']],
  ['stays when a supervisor reads another call in it', 'noor', []],
])('a transcript is there until the wrap-up of its call ends, and then %s', async (_end, other, expected) => {
  const { agentStatus, callState, transcriptsWindow } = agent;
  const stage = new PluginStage();
  const { store, saga } = agent.createAppStore({ kessaInterop: agent.idleInterop });
  // This runs after a failed test too, so the saga doesn't outlive it.
  onTestFinished(() => saga.cancel());
  TestBed.runInInjectionContext(() => injectTranscriptWindow(NEVER)).follow(agent, store);
  const closed = () =>
    stage.bus.flatMap(({ type, payload }) => (type === TranscriptsNotificationEvents.CloseTranscripts ? payload : []));

  store.dispatch(callState.actions.setIncomingCall({ caller: { callId: 'maya' }, direction: 'inbound' }));
  store.dispatch(callState.actions.setOnCall('inbound'));
  store.dispatch(transcriptsWindow.actions.setTranscriptsWindowEventShow({ callId: 'maya' }));
  await expect.poll(() => stage.bus).toMatchObject([{ payload: { callId: 'maya', status: 'Active' } }]);
  // Neither a second call nor the end of the first may close the transcript.
  store.dispatch(callState.actions.setSecondCallId('amara'));
  store.dispatch(callState.actions.setEndCall());
  expect(closed()).toEqual([]);

  // This goes past the window, whose shownCallId is still 'maya', so its later request to close
  // 'maya' must leave 'noor' open.
  if (other) await TestBed.inject(TranscriptsApi).open(other);
  store.dispatch(agentStatus.actions.setAgentStatus(agent.availablePayload()));
  expect(closed()).toEqual(expected.map((callId) => ({ callId })));
});
