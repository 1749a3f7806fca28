import { inject, NgZone } from '@angular/core';
import { filter, type Observable, Subject, switchMap, takeUntil } from 'rxjs';
import type { AppStore, CallBarState, KessaInteropService } from '#agent';
import type { ContactCenterNoticePayload } from '#shared/channels/notices';
import { NotificationConstants as Bus } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Call } from '#shared/service-api/records';
import { PluginBus } from '../bus/plugin-bus';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import type { AgentModule } from './agent-module';
import { AgentWorkspace } from './agent-workspace';
import { selected } from './selected';

type Choice = 'answerCall' | 'declineCall';

/**
 * An offer reaches the agent twice: from the hub, and as a voice call on the agent's phone. This makes one call of
 * the two, with one card. Answering the voice call answers the offer.
 */
export function injectQueuePhone(ended$: Observable<unknown>) {
  const voice = inject(VoicePluginApi);
  const bus = inject(PluginBus);
  const workspace = inject(AgentWorkspace);
  const zone = inject(NgZone);

  const requestedCallId$ = new Subject<string>();
  const endCall$ = new Subject<string>();
  const isDeskPhoneMode$ = new Subject<true>();
  /** The agent's call for each voice call. */
  const linked = new Map<string, string>();
  let isRingingMode = (_state: CallBarState) => false;
  let noteDeclined = () => {};
  let card: ContactCenterNoticePayload | undefined;
  let callId: string | undefined;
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
    zone.run(() => bus.notify(type, notice));
  }

  function removeCard(): void {
    const id = card?.id;
    card = undefined;
    earlyChoice = undefined;
    if (id) zone.run(() => bus.notify(Bus.incomingCallEnded, id));
  }

  function choose(choice: Choice): void {
    if (!card) return;
    earlyChoice = voiceCall ? undefined : choice;
    if (choice === 'declineCall') noteDeclined();
    zone.run(() => {
      if (voiceCall) voice.act(choice, voiceCall.callID);
      else voice.calls.reload();
      if (choice === 'answerCall') workspace.open();
    });
  }

  function followVoiceCalls(calls: Call[]): void {
    const former = voiceCall;
    voiceCall = calls.find(({ queueCall }) => queueCall && queueCall.callId === callId);
    if (former?.callID === voiceCall?.callID) return;
    if (former) {
      const linkedId = linked.get(former.callID);
      linked.delete(former.callID);
      if (linkedId && former.state === 'active') endCall$.next(linkedId);
    }
    if (voiceCall) requestedCallId$.next(voiceCall.callID);
    if (voiceCall && earlyChoice) choose(earlyChoice);
  }

  function follow(agent: AgentModule, store: AppStore): void {
    const during = <Value>(stream: Observable<Value>, react: (value: Value) => void) =>
      stream.pipe(takeUntil(ended$)).subscribe((value) => zone.runOutsideAngular(() => react(value)));
    noteDeclined = () => void store.dispatch(agent.callState.actions.setCallDeclined());
    isRingingMode = ({ firstCall: { mode } }) => !!mode && agent.INCOMING_MODES.includes(mode);

    // The latest id stays: the voice call outlasts its offer by a moment.
    const newCallId$ = selected(store, agent.selectFirstCallId).pipe(filter(Boolean));
    during(newCallId$, (id) => {
      callId = id;
    });
    // What the agent application can't show rings as an ordinary call.
    during(
      selected(store, (state) => (agent.selectIsCallWithoutMode(state) ? undefined : callId)),
      (id) => zone.run(() => voice.yieldQueueCall(id)),
    );
    during(newCallId$.pipe(switchMap(() => voice.ongoingCalls$)), followVoiceCalls);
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
      zone.run(() => voice.yieldQueueCall(undefined));
    });
  }

  const interop = {
    requestedCallId$,
    endCall$,
    isDeskPhoneMode$,
    updateCallBarState: updateCard,
    linkCallIds: (voiceCallId, agentCallId) => void linked.set(voiceCallId, agentCallId),
  } satisfies Partial<KessaInteropService>;

  return { interop, follow, answer: () => choose('answerCall'), decline: () => choose('declineCall') };
}
