/** The agent application in a browser's tab. Its element names the application's version and the client proxy. */
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { fromEvent, Subject } from 'rxjs';
import { ignoreHastyAnswers } from '#kit/hasty-answers';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { AuthenticationRoot, phoneRegistrationRoute } from '../app/sign-in/authentication-root';
import { startStandaloneApp } from '../app/start';
import { createAppStore } from '../app/store';
import { checkSession } from '../backend';
import { defineCallBarElement } from '../embedder/call-bar/element';
import { type MountedAgent, mountAgent } from '../embedder/mount';
import type { LaunchMode } from '../features/session';
import { type AgentRoute, getStoredLanguage, isWebAddress, replaceAddress, supportedLanguageFor } from '../model';
import {
  appConfigActions,
  getStore,
  idleInterop,
  selectBackendVersion,
  selectHasChats,
  selectHasLiveCall,
  selectIsClassificationEdited,
  selectIsWritingEmail,
  selectLanguage,
  setStore,
} from '../state';
import { themeWrapperForMode } from '../ui';
import { ExpiryNotice } from './expiry-notice';
import { Toasts } from './toasts';

pressHeldKeysOnce();
ignoreHastyAnswers();

const launchPaths: Record<string, LaunchMode> = { '/sso': 'sso', '/auth/ucode': 'ucode', '/auth/sts': 'sts' };

function byId(id: string): HTMLElement {
  const element = document.getElementById(id);
  if (!element) throw new Error(`The page has no element "${id}".`);
  return element;
}

function goTo(path: string): void {
  replaceAddress(path);
  dispatchEvent(new PopStateEvent('popstate'));
}

const [signInElement, agentElement] = [byId('sign-in'), byId('agent')];
const leave$ = new Subject<void>();
const signIns = new BroadcastChannel('sign-ins');
let mounted: MountedAgent | undefined;
let hasExpired = false;

async function navigate(route: AgentRoute): Promise<void> {
  goTo(route);
  if (route === phoneRegistrationRoute) return;
  signInElement.hidden = true;
  agentElement.hidden = false;
  if (!mounted) signIns.postMessage(undefined);
  mounted ??= mountAgent(store, agentElement);
  mounted.showRoute(route);
}

const overlay = createRoot(byId('toasts'));

function renderOverlay(isLeaving: boolean): void {
  overlay.render(
    <Provider store={store}>
      <Toasts />
      {isLeaving && <ExpiryNotice onClose={() => leave$.next()} />}
    </Provider>,
  );
}

const { store } = createAppStore({
  kessaInterop: {
    ...idleInterop,
    navigate,
    leave$,
    // The other sign-ins lead back to the phone registration, which tells of an expiry.
    leave: () => (hasExpired && mode === 'sso' ? renderOverlay(true) : leave$.next()),
    setSoapSessionExpired: (isExpired) => {
      hasExpired = isExpired;
    },
    offline$: fromEvent(window, 'offline'),
    online$: fromEvent(window, 'online'),
    // No account's flags reach this page.
    isFeatureEnabled: () => true,
    logMessage: ({ level, logContext, message, contents = '' }) =>
      console[level](`[${logContext}] ${message}`, contents),
  },
});
// The same agent's sign-in in another tab ends this session, and nothing else tells.
signIns.onmessage = () => void checkSession(selectBackendVersion(store.getState()));

// They end with the page. After the session's own end nobody is asked.
addEventListener('beforeunload', (event) => {
  const state = getStore()?.getState();
  const losses = [selectHasLiveCall, selectHasChats, selectIsWritingEmail, selectIsClassificationEdited];
  if (state && losses.some((select) => select(state))) event.preventDefault();
});

store.subscribe(() => {
  // Of the texts: there are none for some languages that a browser names.
  const language = supportedLanguageFor(selectLanguage(store.getState()) ?? getStoredLanguage());
  if (document.documentElement.lang !== language) document.documentElement.lang = language;
});

// Any other address is that of a view, and a session does not outlast its page.
const [, mode] = Object.entries(launchPaths).find(([path]) => location.pathname.startsWith(path)) ?? [];
const signInAddress = history.state?.signInAddress;
if (!mode && isWebAddress(signInAddress)) location.replace(signInAddress);
else if (!mode) goTo(`auth/sts${location.search}`);

const { version, clientProxyUrl = '', clientProxyPort = '' } = agentElement.dataset;
setStore(store);
startStandaloneApp(store, { clientProxyUrl, clientProxyPort }, mode ?? 'sts');
store.dispatch(appConfigActions.setAppVersion(version));
defineCallBarElement();

const Theme = themeWrapperForMode(0);
createRoot(signInElement).render(
  <Provider store={store}>
    <Theme>
      <AuthenticationRoot basePath="" />
    </Theme>
  </Provider>,
);
renderOverlay(false);
