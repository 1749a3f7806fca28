import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { AdminSessionClient, captureAdminSessionCookie, isFinalRefusal } from '../../backend';
import {
  appLogger,
  getStoredLanguage,
  isWebAddress,
  sessionCookieNames as names,
  removeCookies,
  replaceAddress,
  storeLanguage,
} from '../../model';
import { useOnce } from './use-once';

const scope = 'openid offline_access';

async function leaveForPortal(): Promise<void> {
  const address = await AdminSessionClient.createAdminSession('/sts', scope);
  if (!isWebAddress(address)) throw new Error('The portal named no page to sign in at');
  location.replace(`${address}&culture=${encodeURIComponent(getStoredLanguage())}`);
}

/** Gives false when the page is on its way to the portal, which sends it back with a code. */
async function authenticate(query: string): Promise<boolean> {
  // Of another sign-in, to which this agent would be sent on leaving.
  removeCookies(names.loggedOutUrl);
  if (query.includes('code')) {
    await AdminSessionClient.getAdminTokenDetails(captureAdminSessionCookie);
    return true;
  }
  storeLanguage(new URLSearchParams(query).get('lang') || getStoredLanguage());
  if (await AdminSessionClient.hasValidSession().catch(() => false)) return true;
  await leaveForPortal();
  return false;
}

interface StsAuthGateProps {
  setIsAuthenticated(): void;
  redirect(): void;
  setBackendDown(): void;
}

/** Signs in through the administrative portal. It shows nothing. */
export function StsAuthGate({ setIsAuthenticated, redirect, setBackendDown }: StsAuthGateProps) {
  const { pathname, search } = useLocation();

  useEffect(() => {
    if (!pathname.includes('auth/oauth/login')) return;
    removeCookies(names.soapUrl, names.signalRUrl, names.podId, names.adminSession, names.appSession);
  }, [pathname]);

  useOnce(async () => {
    try {
      if (!(await authenticate(search))) return;
      setIsAuthenticated();
      redirect();
    } catch (error) {
      appLogger.error({ logContext: 'Authentication', message: 'Failed to sign in at the portal', contents: error });
      // A link may have named a wrong one.
      if (isFinalRefusal(error)) {
        removeCookies(names.referrer);
        replaceAddress('.');
      }
      setBackendDown();
    }
  });
  return null;
}
