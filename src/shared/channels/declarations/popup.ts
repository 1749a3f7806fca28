/*
 * Declares the two channels between the application and its notification popup, and the shapes
 * that cross them. Bus records and the popup's own messages share one envelope of type and
 * payload. What goes to the popup is described by a type alone, while what comes from it also
 * meets a runtime schema.
 */
import * as v from 'valibot';
import type { NotificationsConfiguration } from '../../configuration/entries';
import { NotificationWindowMessageTypes, notificationWindowAction, notificationWindowEvent } from '../names';
import { message, push } from './kinds';
import { record, typedRecord } from './values';

/** One of `NotificationWindowMessageTypes`, or a bus record. */
export interface NotificationWindowMessage {
  type: string;
  payload?: unknown;
}

export type ListDirection = 'downUp' | 'topDown';

export interface NotificationsEnvironment {
  /** The primary display's work area. */
  display: { height: number; width: number };
  configuration: NotificationsConfiguration;
  listDirection: ListDirection;
}

/**
 * Zero passes and so does 120.5, since no integer check is made; -1 and 32,768 are refused.
 */
const height = v.pipe(v.number(), v.minValue(0), v.maxValue(32_767));
/**
 * A shown window must give its height: `{ show: true }` alone fits neither branch, while `{ show:
 * false }` passes.
 */
const windowState = v.union([
  record({ show: v.literal(true), height }),
  record({ show: v.literal(false), height: v.optional(height) }),
]);

/** The payload of "window-state-update". A measured height may have a fraction. */
export type NotificationWindowState = v.InferInput<typeof windowState>;

/**
 * The payload check hangs on the type: "window-state-update" is held to `windowState`, while
 * "log-info" has no entry in the table and needs only a valid `type`.
 */
export const popupChannels = {
  [notificationWindowAction]: push<[message: NotificationWindowMessage]>(),
  [notificationWindowEvent]: message(typedRecord({ [NotificationWindowMessageTypes.WindowStateUpdate]: windowState })),
};
