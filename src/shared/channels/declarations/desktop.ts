/*
 * Declares the channels for the focus, visibility, idle and network state of the desktop. A page
 * can ask for the present state with a request and hear of later changes through a push.
 */
import * as v from 'valibot';
import {
  DesktopStateEvents,
  DesktopStateQueries,
  NetworkListenerCommands,
  NetworkListenerEvents,
  NetworkStateQueries,
} from '../names';
import { message, push, request } from './kinds';

export type FocusState = 'focused' | 'blurred';
export type VisibilityState = 'shown' | 'hidden' | 'minimized';
export type DesktopState = 'active' | 'idle' | 'locked' | 'unknown';
export type ConnectionState = 'online' | 'offline';

/**
 * Zero passes; -1 fails the minimum. `v.finite` is needed because Infinity is a number to
 * `v.number`, and a threshold of that size could never be reached.
 */
const idleThresholdSeconds = v.pipe(v.number(), v.finite(), v.minValue(0));

export const desktopChannels = {
  [DesktopStateQueries.FocusState]: request().replies<FocusState>(),
  [DesktopStateQueries.VisibilityState]: request().replies<VisibilityState>(),
  [DesktopStateQueries.IdleState]: request(idleThresholdSeconds).replies<DesktopState>(),
  [DesktopStateQueries.DNDState]: request().replies<boolean>(),
  [DesktopStateEvents.FocusStateChanged]: push<[state: FocusState]>(),
  [DesktopStateEvents.VisibilityStateChanged]: push<[state: VisibilityState]>(),

  [NetworkStateQueries.InternetConnectionState]: request().replies<ConnectionState>(),
  [NetworkListenerCommands.Start]: message(),
  [NetworkListenerCommands.Stop]: message(),
  [NetworkListenerEvents.NetworkChanged]: push<[change: unknown]>(),
};
