/*
 * Checks the query parameters the page was opened with and stores the backend ones as cookies for
 * the sign-in that follows. Which parameters are required depends on the launch mode, and a
 * missing one throws.
 */
import { appLogger, sessionCookieNames, setCookie } from '../../model';

export type LaunchMode = 'sts' | 'sso' | 'ucode' | 'mirrow';

const { podId, sid, soapUrl, signalRUrl, returnUrl } = sessionCookieNames;

/**
 * An absent or empty parameter leaves an existing cookie as it is.
 */
function storeIfGiven(query: URLSearchParams, parameter: string, cookie = parameter): void {
  const value = query.get(parameter);
  if (value) setCookie(cookie, value);
}

function parseBackendParameters(query: URLSearchParams, mode: LaunchMode): void {
  if (query.get(podId)) {
    // A podId wins: soap and signalr addresses beside it are ignored.
    storeIfGiven(query, podId);
  } else if (!query.get('soap') === !query.get('signalr')) {
    // Reached with both addresses or with neither. With only soap given, the comparison is false
    // === true, so the launch fails below before any cookie is set.
    storeIfGiven(query, 'soap', soapUrl);
    storeIfGiven(query, 'signalr', signalRUrl);
  } else {
    throw new Error(
      `${mode} param parsing failure: Either provide no params, or a podId, or provide specific back-end service URLs. If providing URLs, you must provide both the SOAP and the SIGNALR URL.`,
    );
  }
  storeIfGiven(query, sid);
}

export function parseLaunchParameters(mode: LaunchMode): void {
  const query = new URLSearchParams(location.search);
  // The values sign in: only the names are logged.
  appLogger.info({
    logContext: 'Authentication',
    message: `urlParams on ${location.pathname} are: ${[...query.keys()].join(', ')}`,
  });

  switch (mode) {
    case 'sts':
      parseBackendParameters(query, mode);
      break;
    case 'mirrow':
      parseBackendParameters(query, mode);
      setCookie(returnUrl, '/desktop');
      break;
    case 'sso':
      // The code is only checked for here, not stored.
      if (!query.get('code') || !query.get(podId))
        throw new Error("SSO param parsing failure: Missing required 'code' and 'podId' params.");
      storeIfGiven(query, podId);
      storeIfGiven(query, sid);
      break;
    case 'ucode':
      storeIfGiven(query, podId);
      if (!query.get('uCode') || !query.get('usePopProxy'))
        throw new Error("UCode param parsing failure: Missing required 'uCode' and 'usePopProxy' params.");
  }
}
