/*
 * Connects the dial-out actions with their workers. The announcement of a server-initiated call
 * starts two: one clears what the former call left, the other fetches the new call's details.
 */
import { callStateActions, duringCall, every, latest, outboundActions } from '../../state';
import { cancelDiallingOut, startDiallingOut } from './dial-out-mode';
import { forgetFormerCall, getServerInitiatedDialoutInfo } from './server-initiated';

export const dialOutWatchers = [
  latest(outboundActions.startDiallingOutRequested, startDiallingOut),
  latest(outboundActions.cancelDiallingOutRequested, cancelDiallingOut),
  every(callStateActions.setIncomingServerInitiatedOutboundCall, forgetFormerCall),
  duringCall(callStateActions.setIncomingServerInitiatedOutboundCall, getServerInitiatedDialoutInfo),
];
