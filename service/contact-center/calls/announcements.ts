/*
 * Turns a call into the hub events that the agent's application expects. The kind picks a pair of
 * events, such as `beginDialout` and `endDialout`: `announce` sends the first and gives the
 * application's answer, and `tellOutcome` sends the second once the call is picked up or has
 * failed.
 */
import { randomUUID } from 'node:crypto';
import { escapeMarkup } from '../../pages/html';
import type { Session } from '../center/session';
import type { Call, CallKind } from './call';
import type { CallFailure } from './failures';
import { serviceNumber } from './first-data';

/**
 * Empty text yields no attribute at all, so a call with only a page carries `crmShell` alone. The
 * rest is escaped, since it goes into markup.
 */
const attribute = (name: string, text?: string) => (text ? ` ${name}="${escapeMarkup(text)}"` : '');

/** Tells the agent's application of a call, and gives its answer. */
export function announce(session: Session, { id, kind, interaction: { customer, queue }, options }: Call) {
  const { isRecorded, isAssisted, page, info } = options;
  const dialout = { SessionId: session.id, RequestId: id, Number: customer.phoneNumber, AudioRecEnabled: isRecorded };
  if (kind === 'dial-out') return session.ask('AgentHub', 'beginDialout', dialout);
  if (kind !== 'inbound') {
    return session.ask('AgentHub', 'beginServerInitiatedDialout', {
      ...dialout,
      CallingNameLegA: customer.displayName,
      CallingNumberLegA: serviceNumber,
      QueueName: queue?.name,
      QueueId: queue?.id,
    });
  }
  // Here the call's id travels as `CallId` beside a fresh request id, while the outbound events
  // use it as the request id itself. A hidden number is sent as null.
  return session.ask('AgentHub', 'beginCallTransfer', {
    SessionId: session.id,
    RequestId: randomUUID(),
    CallId: id,
    PhoneNumber: customer.phoneNumber || null,
    CallerId: customer.displayName || null,
    ANI: customer.phoneNumber || null,
    DNIS: serviceNumber,
    ServiceType: queue?.name,
    IsInboundCall: true,
    RecordConversation: isRecorded,
    ExtraInfo: (page || info) && `<extraInfo${attribute('crmShell', page)}${attribute('text', info)}/>`,
    AgentAssistInfo: { IsEnabled: isAssisted, InsightsEnabled: isAssisted },
  });
}

/** Of an announced call: it was picked up, or why not. */
export function tellOutcome(session: Session, kind: CallKind, failure?: CallFailure): void {
  const outbound = kind === 'dial-out' ? 'endDialout' : 'endServerInitiatedDialout';
  const event = kind === 'inbound' ? 'endCallTransfer' : outbound;
  void session.ask('AgentHub', event, { Success: !failure, ErrorText: failure });
}
