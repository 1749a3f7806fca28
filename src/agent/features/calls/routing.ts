/*
 * Moves the agent between the pages for the call, its classification and the dashboard.
 * routeBackToCall chooses between the first two and keeps a routing flag raised until the
 * navigation has ended, even if it fails.
 */
import { call, put, select } from 'typed-redux-saga';
import { navigateTo } from '../../host';
import { AgentRoute, requireSessionId } from '../../model';
import { appActions, selectActiveTab, selectIsClassificationEnabled } from '../../state';
import { callLog } from './call-log';

/** An agent who is classifying is left to it. */
export function* redirectToCallDetails() {
  try {
    // Called only for its check: without a session it throws, and the agent stays on the present
    // page.
    requireSessionId();
    if ((yield* select(selectActiveTab)) !== AgentRoute.Classification) yield* call(navigateTo, AgentRoute.CallDetails);
  } catch (error) {
    callLog.error('Error in redirectToCallDetails', error);
  }
}

export function* openClassificationRoute() {
  if (yield* select(selectIsClassificationEnabled)) yield* call(navigateTo, AgentRoute.Classification);
}

export function* routeBackToCall() {
  yield* put(appActions.setIsInRouting(true));
  try {
    yield* call((yield* select(selectIsClassificationEnabled)) ? openClassificationRoute : redirectToCallDetails);
  } finally {
    yield* put(appActions.setIsInRouting(false));
  }
}

export function* goToMonitoring() {
  yield* call(navigateTo, AgentRoute.Statistics);
}

export function* leaveClassificationRoute() {
  // Goes by the browser's path and not by the stored tab, so an agent on another page is not
  // moved.
  if (location.pathname.includes(AgentRoute.Classification)) yield* call(goToMonitoring);
}
