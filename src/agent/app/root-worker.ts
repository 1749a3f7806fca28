import { call, cancel, fork, take } from 'typed-redux-saga';
import { callHubEvents, callWatchers } from '../features/calls';
import { chatHubEvents, chatWatchers } from '../features/chat';
import { classificationWatchers } from '../features/classification';
import { dashboardHubEvents, dashboardWatchers } from '../features/dashboard';
import { destinationWatchers } from '../features/destinations';
import { emailHubEvents, emailWatchers } from '../features/email';
import { endingWatchers, sessionCleared, sessionWatchers, waitForUnregistration } from '../features/session';
import { statusHubEvents, statusWatchers } from '../features/status';
import { callBarWatchers } from '../host';
import { runWatchers } from '../state';

// biome-ignore format: one line a feature
const hubEvents = [
  statusHubEvents,
  callHubEvents,
  chatHubEvents,
  emailHubEvents,
  dashboardHubEvents,
];

// biome-ignore format: one line a feature
const watchers = [
  ...sessionWatchers(hubEvents),
  ...statusWatchers,
  ...callWatchers,
  ...destinationWatchers,
  ...classificationWatchers,
  ...chatWatchers,
  ...emailWatchers,
  ...dashboardWatchers,
  ...callBarWatchers,
];

export function* rootSaga() {
  const working = yield* fork(runWatchers, watchers);
  const ending = yield* fork(runWatchers, endingWatchers);
  yield* take(sessionCleared);
  yield* cancel(working);
  yield* call(waitForUnregistration);
  yield* cancel(ending);
}
