/*
 * Runs the watchers of all features for one session and takes them down in order. Two groups run
 * side by side: the working one, which also gets the hub events of the features, and the ending
 * one, which must outlive it. When the session is cleared the first is cancelled, the
 * unregistration is awaited, and then the second is cancelled too.
 */
import { call, cancel, fork, take } from 'typed-redux-saga';
import { callHubEvents, callWatchers } from '../features/calls';
import { chatHubEvents, chatWatchers } from '../features/chat';
import { classificationHubEvents, classificationWatchers } from '../features/classification';
import { conferenceWatchers } from '../features/conference';
import { dashboardHubEvents, dashboardWatchers } from '../features/dashboard';
import { destinationWatchers } from '../features/destinations';
import { dialOutWatchers } from '../features/dial-out';
import { emailHubEvents, emailWatchers } from '../features/email';
import { endingWatchers, sessionCleared, sessionWatchers, waitForUnregistration } from '../features/session';
import { statusHubEvents, statusWatchers } from '../features/status';
import { transferWatchers } from '../features/transfer';
import { callBarWatchers } from '../host';
import { runWatchers } from '../state';

// biome-ignore format: one line a feature
const hubEvents = [
  statusHubEvents,
  callHubEvents,
  chatHubEvents,
  classificationHubEvents,
  emailHubEvents,
  dashboardHubEvents,
];

// biome-ignore format: one line a feature
const watchers = [
  ...sessionWatchers(hubEvents),
  ...statusWatchers,
  ...callWatchers,
  ...destinationWatchers,
  ...transferWatchers,
  ...conferenceWatchers,
  ...dialOutWatchers,
  ...classificationWatchers,
  ...chatWatchers,
  ...emailWatchers,
  ...dashboardWatchers,
  ...callBarWatchers,
];

export function* rootSaga() {
  // A fork doesn't block, so both groups are listening before the wait for sessionCleared begins.
  const working = yield* fork(runWatchers, watchers);
  const ending = yield* fork(runWatchers, endingWatchers);
  yield* take(sessionCleared);
  yield* cancel(working);
  yield* call(waitForUnregistration);
  // Not earlier: the ending watchers keep running while the unregistration is awaited. With both
  // groups gone, the saga itself ends.
  yield* cancel(ending);
}
