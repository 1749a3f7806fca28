/*
 * Signs an agent in on a page outside the desktop and leads on to the phone registration. The
 * address picks the landing; each way in ends in the same completeSignIn or a page of its own, and
 * the state then decides what is shown. Once the agent is both authenticated and registered, the
 * interop service is sent to the statistics.
 */
import { useCallback, useEffect } from 'react';
import { BrowserRouter, Route, Routes } from 'react-router';
import { AgentRoute, supportedLanguageFor } from '../../model';
import {
  appConfigActions,
  authenticationActions,
  backendActions,
  selectIsAuthenticated,
  selectIsBackendDown,
  selectIsPhoneRegistered,
  selectKessaInterop,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { BackendDownPage } from '../../ui';
import { SsoLanding, UCodeLanding } from './landings';
import { PhoneRegistrationPage } from './phone-registration';
import { StsAuthGate } from './sts-auth-gate';

/** Only an embedder that mounts the sign-in is asked to go there. */
export const phoneRegistrationRoute = 'app/register' as AgentRoute;

const browserSupportedLanguage = supportedLanguageFor(navigator.language);

function AuthRouter() {
  const isAuthenticated = useAppSelector(selectIsAuthenticated);
  const isRegistered = useAppSelector(selectIsPhoneRegistered);
  const backendDown = useAppSelector(selectIsBackendDown);
  const service = useAppSelector(selectKessaInterop);
  const dispatch = useAppDispatch();

  // The two flags may turn true in either order; the effect runs again at each change and
  // navigates when both are set.
  useEffect(() => {
    if (isAuthenticated && isRegistered) void service.navigate(AgentRoute.Statistics);
  }, [isAuthenticated, isRegistered, service]);

  const completeSignIn = useCallback(() => {
    dispatch(authenticationActions.setIsAuthenticated());
    dispatch(appConfigActions.setAppType('web'));
  }, [dispatch]);

  // Stands below the hooks, which React needs to run in the same order at every render.
  if (backendDown) return <BackendDownPage language={browserSupportedLanguage} reload />;

  const gate = (
    <StsAuthGate
      setIsAuthenticated={completeSignIn}
      redirect={() => void service.navigate(phoneRegistrationRoute)}
      setBackendDown={() => dispatch(backendActions.setStatus({ isDown: true }))}
    />
  );
  // Here the registration page is handed in as a child, so this way needs no redirect, unlike the
  // gate above.
  const uCodeLanding = (
    <UCodeLanding setIsAuthenticated={completeSignIn}>
      <PhoneRegistrationPage />
    </UCodeLanding>
  );
  // The registration route exists only between signing in and registering. An address that fits no
  // route shows nothing.
  return (
    <Routes>
      <Route path="sso/*" element={<SsoLanding />} />
      <Route path="auth/sts/*" element={gate} />
      <Route path="auth/ucode/*" element={uCodeLanding} />
      {isAuthenticated && !isRegistered && <Route path="app/register/*" element={<PhoneRegistrationPage />} />}
      <Route path="*" element={null} />
    </Routes>
  );
}

/** Leads an agent outside the desktop through one of three sign-ins, by the page's address. */
export function AuthenticationRoot({ basePath }: { basePath: string }) {
  // Reads the attribute as written, not the resolved address, because the router wants a path: "/"
  // and "agent" give "/agent".
  const base = document.querySelector('base')?.getAttribute('href') ?? '/';
  return (
    <BrowserRouter basename={base + basePath}>
      <AuthRouter />
    </BrowserRouter>
  );
}
