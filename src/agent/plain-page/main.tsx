/** The agent application in a browser's tab. Its element names the application's version and the client proxy. */
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { fromEvent, Subject } from 'rxjs';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { AuthenticationRoot, phoneRegistrationRoute } from '../app/sign-in/authentication-root';
import { startStandaloneApp } from '../app/start';
import { createAppStore } from '../app/store';
import { defineCallBarElement } from '../embedder/call-bar/element';
import { type MountedAgent, mountAgent } from '../embedder/mount';
import type { LaunchMode } from '../features/session';
import { type AgentRoute, getStoredLanguage } from '../model';
import { appConfigActions, idleInterop, selectLanguage, setStore } from '../state';
import { themeWrapperForMode } from '../ui';
import { Toasts } from './toasts';

pressHeldKeysOnce();

const launchPaths: Record<string, LaunchMode> = { '/sso': 'sso', '/auth/ucode': 'ucode', '/auth/sts': 'sts' };

function byId(id: string): HTMLElement {
  const element = document.getElementById(id);
  if (!element) throw new Error(`The page has no element "${id}".`);
  return element;
}

function goTo(path: string): void {
  history.replaceState(null, '', path);
  dispatchEvent(new PopStateEvent('popstate'));
}

const [signInElement, agentElement] = [byId('sign-in'), byId('agent')];
const leave$ = new Subject<void>();
let mounted: MountedAgent | undefined;

async function navigate(route: AgentRoute): Promise<void> {
  goTo(route);
  if (route === phoneRegistrationRoute) return;
  signInElement.hidden = true;
  agentElement.hidden = false;
  mounted ??= mountAgent(store, agentElement);
  mounted.showRoute(route);
}

const { store } = createAppStore({
  kessaInterop: {
    ...idleInterop,
    navigate,
    leave$,
    leave: () => leave$.next(),
    offline$: fromEvent(window, 'offline'),
    online$: fromEvent(window, 'online'),
    // No account's flags reach this page.
    isFeatureEnabled: () => true,
    logMessage: ({ level, logContext, message, contents = '' }) =>
      console[level](`[${logContext}] ${message}`, contents),
  },
});
store.subscribe(() => {
  const language = selectLanguage(store.getState()) ?? getStoredLanguage();
  if (document.documentElement.lang !== language) document.documentElement.lang = language;
});

// Any other address is that of a view, and a session does not outlast its page.
const [, mode] = Object.entries(launchPaths).find(([path]) => location.pathname.startsWith(path)) ?? [];
if (!mode) goTo(`auth/sts${location.search}`);

const { version, clientProxyUrl = '', clientProxyPort = '' } = agentElement.dataset;
setStore(store);
store.dispatch(appConfigActions.setAppVersion(version));
startStandaloneApp(store, { clientProxyUrl, clientProxyPort }, mode ?? 'sts');
defineCallBarElement();

const Theme = themeWrapperForMode(0);
createRoot(signInElement).render(
  <Provider store={store}>
    <Theme>
      <AuthenticationRoot basePath="" />
    </Theme>
  </Provider>,
);
createRoot(byId('toasts')).render(
  <Provider store={store}>
    <Toasts />
  </Provider>,
);
