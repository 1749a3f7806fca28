import type * as v from 'valibot';
import { NotificationConstants } from '../../notification-constants';
import { message, push, type Typed } from '../kinds';
import { typedRecord } from '../values';
import { applicationPayloads } from './application';
import { callPayloads } from './calls';
import { contactCenterPayloads } from './contact-center';
import { meetingPayloads } from './meetings';
import { missedEventPayloads } from './missed-events';
import { noticePayloads } from './notices';
import { officePayloads } from './office';
import { signInPayloads } from './sign-in';
import { transcriptPayloads } from './transcripts';
import { updatePayloads } from './updates';

/**
 * The payload of each bus type: with a check where the main process reads what a page sent. All others, most of the
 * popup's notices and actions among them, pass unread.
 */
const busPayloads = {
  ...applicationPayloads,
  ...callPayloads,
  ...contactCenterPayloads,
  ...meetingPayloads,
  ...missedEventPayloads,
  ...noticePayloads,
  ...officePayloads,
  ...signInPayloads,
  ...transcriptPayloads,
  ...updatePayloads,
};

type PayloadOf<Declared> = Declared extends v.GenericSchema
  ? v.InferInput<Declared>
  : Declared extends Typed<infer Payload>
    ? Payload
    : never;

export type BusType = keyof typeof busPayloads;

export type BusPayload<Type extends string> = Type extends BusType ? PayloadOf<(typeof busPayloads)[Type]> : unknown;

/** A record of the app notification bus: of any type, or of the given ones with their payloads. */
export type AppNotification<Type extends string = string> = Type extends unknown
  ? undefined extends BusPayload<Type>
    ? { type: Type; payload?: BusPayload<Type> }
    : { type: Type; payload: BusPayload<Type> }
  : never;

/** The rest parameter of a `notify(type, ...payload)`. */
export type PayloadArgument<Type extends BusType> =
  undefined extends BusPayload<Type> ? [payload?: BusPayload<Type>] : [payload: BusPayload<Type>];

export const busChannels = {
  [NotificationConstants.appNotification]: {
    ...message(typedRecord(busPayloads)),
    ...push<[notification: AppNotification]>(),
  },
};
