/*
 * Ties the hub's call messages to their handlers. Both kinds of dialout end in the same way and
 * differ only in their log text, while custom request 60 asks to stop the recording and 61 to
 * start it.
 */
import type { HubHandlers } from '../../backend';
import { followDiallingProgress } from './dialling-progress';
import { beginCallTransfer, beginDialout, beginServerInitiatedDialout } from './offers';
import { endCallTransfer, endOfCall, endOfDialout } from './outcomes';
import { recordingRequest } from './recording-requests';

export const callHubEvents: HubHandlers = {
  AgentHub: {
    OutboundDialingProgress: followDiallingProgress,
    beginCallTransfer,
    endCallTransfer,
    endOfCall,
    beginDialout,
    endDialout: endOfDialout('[endDialout] SignalR for outbound call: '),
    beginServerInitiatedDialout,
    endServerInitiatedDialout: endOfDialout('[endServerInitiatedDialout] SignalR for callback: '),
  },
  customRequests: {
    60: recordingRequest(false),
    61: recordingRequest(true),
  },
};
