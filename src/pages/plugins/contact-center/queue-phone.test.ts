/*
 * Checks when the queue phone reports the end of a call to the agent: only if the call was active
 * on this phone before it ended. A stub agent and store supply one offer, and voice call events
 * that name this offer in queueCall then run through the given states.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import type { AppStore } from '#agent';
import type { CallState } from '#shared/service-api/records';
import { ContactsApi } from '../contacts/contacts-api';
import { amara, collect, ownContact, PluginStage } from '../testing/plugin-stage';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { AgentModule } from './agent-module';
import { injectQueuePhone } from './queue-phone';

/** An agent application with one call in hand. */
const agent = {
  callState: { actions: { setOnPhone: (payload: unknown) => ({ payload }) } },
  INCOMING_MODES: [],
  selectFirstCallId: () => 'offer',
  selectIsCallWithoutMode: () => false,
  // A caller without a callId makes updateCard remove the card, so no card plays a part here.
  selectCallBarState: () => ({ firstCall: { caller: {} } }),
} as unknown as AgentModule;
/**
 * The listener runs once, on subscription, which is enough because the stub selectors ignore the
 * state.
 */
const store = {
  subscribe: (listener: () => void) => listener(),
  getState() {},
  dispatch() {},
} as unknown as AppStore;

test.each<[CallState[], string[]]>([
  [['ringing', 'active', 'ended'], ['offer']],
  // It may have been answered on another phone.
  [['ringing', 'ended'], []],
])('a phone on which the call was %j ends %j', (states, expected) => {
  const stage = new PluginStage();
  stage.start(ContactsApi);
  stage.start(VoicePluginApi);
  stage.signIn();
  stage.answer('/_me', ownContact('online'));
  stage.answer('/calls', { items: [] });
  const { interop, follow } = TestBed.runInInjectionContext(() => injectQueuePhone(NEVER));
  // endCall$ is a Subject without replay, so collecting has to start before the events.
  const ended = collect(interop.endCall$);
  follow(agent, store);
  for (const state of states) {
    const call = { callID: 'ring', from: amara, state, startedAt: '', queueCall: { callId: 'offer' } };
    stage.events.next({ type: 'call', call });
  }
  expect(ended).toEqual(expected);
});
