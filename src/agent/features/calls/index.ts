export { callLog } from './call-log';
export { getAdditionalCallersInformation } from './caller-ids';
export { currentCall } from './current-call';
export { reportRefusal, withSpinner } from './feedback';
export { callHubEvents } from './hub-events';
export { goToMonitoring, openClassificationRoute, routeBackToCall } from './routing';
export { dialSecondParty, dropSecondParty, dropUnseenParty, waitOutDroppedCall } from './second-call';
export { callWatchers } from './watchers';
