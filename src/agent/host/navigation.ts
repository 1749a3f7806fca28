/*
 * Changes the visible route and tells whether the current page belongs to call control. The host
 * navigates first and the active tab is stored afterwards, so an error while navigating leaves the
 * tab as it was.
 */
import { call, put, select } from 'typed-redux-saga';
import { type AgentRoute, appLogger } from '../model';
import { agentStatusActions, selectKessaInterop } from '../state';

/** The one way in which workers change the visible route. */
export function* navigateTo(route: AgentRoute) {
  appLogger.info({ logContext: 'Navigation', message: `Programatically navigating to ${route}` });
  const host = yield* select(selectKessaInterop);
  // The arrow function keeps `host` as the `this` of `navigate`.
  yield* call(() => host.navigate(route));
  yield* put(agentStatusActions.setActiveTab(route));
}

export function isOnCallControlRoute(): boolean {
  // Matches anywhere in the path, so a longer segment that contains one of these words counts as
  // well.
  return /transfer|dialout|conference/.test(location.pathname);
}
