import { inject } from '@angular/core';
import { filter, first, type Observable, Subject, switchMap, takeUntil } from 'rxjs';
import type { AppStore, CallBarState, KessaInteropService } from '#agent';
import type { ContactCenterNoticePayload } from '#shared/channels/notices';
import { NotificationConstants as Bus } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Call } from '#shared/service-api/records';
import { PluginBus } from '../bus/plugin-bus';
import { isOngoing } from '../voice/call-states';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { AgentModule } from './agent-module';
import { AgentWorkspace } from './agent-workspace';
import { selected } from './selected';

type Choice = 'answerCall' | 'declineCall';

const stages = {
  ringing: 'ringing',
  active: 'answered',
  'answered-elsewhere': 'answered',
  ended: 'over',
  declined: 'over',
  missed: 'over',
} as const satisfies Record<Call['state'], string>;

/**
 * An offer reaches the agent twice: from the hub, and as a voice call on the agent's phone. This makes one call of
 * the two, with one card. Answering the voice call answers the offer.
 */
export function injectQueuePhone(ended$: Observable<unknown>) {
  const voice = inject(VoicePluginApi);
  const bus = inject(PluginBus);
  const workspace = inject(AgentWorkspace);

  const requestedCallId$ = new Subject<string>();
  const endCall$ = new Subject<string>();
  const isDeskPhoneMode$ = new Subject<true>();
  let isRingingMode = (_state: CallBarState) => false;
  let noteDeclined = () => {};
  let noteStage = (_stage?: (typeof stages)[Call['state']]) => {};
  let endAtService = () => {};
  let card: ContactCenterNoticePayload | undefined;
  let callId: string | undefined;
  /** The phone's record of the offer, from its first ring on. */
  let voiceCall: Call | undefined;
  /** The card can be quicker than the phone. */
  let earlyChoice: Choice | undefined;

  function updateCard(state: CallBarState) {
    const { callId: id, name = '', number = '', queue = '' } = state.firstCall.caller;
    if (!id || !isRingingMode(state)) return removeCard();
    if (card?.id === id && card.displayName === name && card.phoneNumber === number) return;
    const type = card?.id === id ? Bus.ccaIncomingCallNotificationUpdated : Bus.ccaIncomingCall;
    const notice = { id, displayName: name, phoneNumber: number, queue, text: name && name !== number ? number : '' };
    card = notice;
    bus.notify(type, notice);
  }

  function removeCard(): void {
    const id = card?.id;
    card = undefined;
    earlyChoice = undefined;
    if (id) bus.notify(Bus.incomingCallEnded, id);
  }

  function choose(choice: Choice): void {
    if (!card) return;
    const ringing = voiceCall?.state === 'ringing' ? voiceCall : undefined;
    earlyChoice = ringing ? undefined : choice;
    if (choice === 'declineCall') noteDeclined();
    if (ringing) voice.act(choice, ringing.callID);
    else voice.calls.reload();
    if (choice === 'answerCall') workspace.open();
    if (ringing || choice === 'answerCall') return;
    // Unless the phone turns out to ring.
    const reloaded$ = voice.calls.state$.pipe(first(({ status }) => status !== 'loading'));
    reloaded$.pipe(takeUntil(ended$)).subscribe(() => earlyChoice && endAtService());
  }

  function followVoiceCalls(calls: Call[]): void {
    const former = voiceCall;
    voiceCall =
      calls.find((call) => isOngoing(call) && call.queueCall?.callId === callId) ??
      // A call that was taken on another phone may leave the list, which says nothing.
      calls.find(({ callID }) => callID === former?.callID);
    const isNew = voiceCall?.callID !== former?.callID;
    if (!isNew && voiceCall?.state === former?.state) return;
    noteStage(voiceCall && stages[voiceCall.state]);
    if (callId && former?.state === 'active' && voiceCall?.state === 'ended') endCall$.next(callId);
    if (voiceCall && isNew) requestedCallId$.next(voiceCall.callID);
    if (voiceCall?.state === 'ringing' && earlyChoice) choose(earlyChoice);
  }

  function follow(agent: AgentModule, store: AppStore): void {
    const during = <Value>(stream: Observable<Value>, react: (value: Value) => void) =>
      stream.pipe(takeUntil(ended$)).subscribe(react);
    const { endCallRequested, setCallDeclined, setOnPhone } = agent.callState.actions;
    noteDeclined = () => void store.dispatch(setCallDeclined());
    noteStage = (stage) => void store.dispatch(setOnPhone(stage));
    endAtService = () => void store.dispatch(endCallRequested(callId ?? ''));
    isRingingMode = ({ firstCall: { mode } }) => !!mode && agent.INCOMING_MODES.includes(mode);

    // The latest id stays: the voice call outlasts its offer by a moment.
    const newCallId$ = selected(store, agent.selectFirstCallId).pipe(filter(Boolean));
    during(newCallId$, (id) => {
      callId = id;
      voiceCall = undefined;
    });
    // What the agent application can't show rings as an ordinary call.
    during(
      selected(store, (state) => (agent.selectIsCallWithoutMode(state) ? undefined : callId)),
      (id) => voice.yieldQueueCall(id),
    );
    during(newCallId$.pipe(switchMap(() => voice.calls.value$)), followVoiceCalls);
    during(newCallId$.pipe(switchMap(() => voice.callMode$)), (mode) => {
      if (mode === 'clickToCall') isDeskPhoneMode$.next(true);
    });
    // The application pushes the bar's state only while a call lasts, and only once a second.
    during(selected(store, agent.selectCallBarState), updateCard);
    during(bus.notification$.pipe(ofBusType(Bus.answerCall, Bus.declineCall)), ({ type, payload }) => {
      if (payload === card?.id) choose(type === Bus.answerCall ? 'answerCall' : 'declineCall');
    });
    ended$.subscribe(() => {
      removeCard();
      voice.yieldQueueCall(undefined);
    });
  }

  const interop = {
    requestedCallId$,
    endCall$,
    isDeskPhoneMode$,
    updateCallBarState: updateCard,
  } satisfies Partial<KessaInteropService>;

  return { interop, follow, answer: () => choose('answerCall'), decline: () => choose('declineCall') };
}
