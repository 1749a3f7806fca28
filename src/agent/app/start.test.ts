import type { Middleware } from '@reduxjs/toolkit';
import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { clearSession, type LaunchMode } from '../features/session';
import { selectCallBarState } from '../host';
import { CallMode, getCookie, removeCookies, sessionCookieNames } from '../model';
import {
  appActions,
  authenticationActions,
  callForwardActions,
  callStateActions,
  defaultPersonalSettings,
  importState,
  personalSettingsActions,
  registrationActions,
  selectIsBackendDown,
  selectIsPhoneRegistered,
  selectLanguage,
  setStore,
} from '../state';
import { createRecordingHost } from '../testing/recording-host';
import { startScriptedProxy } from '../testing/scripted-proxy';
import { addDynamicMiddleware } from './dynamic-middleware';
import { startMirrowModeApp, startStandaloneApp } from './start';
import { createAppStore } from './store';

const nowhere = { clientProxyUrl: 'http://127.0.0.1', clientProxyPort: 9 };

function start(mode: LaunchMode = 'mirrow', query = '', config = nowhere) {
  history.replaceState(null, '', `/launch${query}`);
  const host = createRecordingHost();
  const { store } = createAppStore({ kessaInterop: host });
  setStore(store);
  if (mode === 'mirrow') startMirrowModeApp(store, config);
  else startStandaloneApp(store, config, mode);
  return { host, store };
}

afterEach(async () => {
  await clearSession();
  removeCookies(...Object.values(sessionCookieNames));
});

describe('launch parameters', () => {
  test.each<[LaunchMode, string, boolean, Record<string, string | undefined>]>([
    ['sts', '?podId=7&soap=a&sid=s', false, { podId: '7', sid: 's', 'secondary.session.url': undefined }],
    ['sts', '?soap=a&signalr=b', false, { 'secondary.session.url': 'a', 'secondary.session.signalRUrl': 'b' }],
    ['sts', '?signalr=b&sid=s', true, { sid: undefined }],
    ['sso', '?code=c&podId=7&sid=s', false, { podId: '7', sid: 's' }],
    ['sso', '?podId=7', true, { podId: undefined }],
    ['ucode', '?uCode=u&podId=7', true, { podId: '7' }],
  ])('%s with %s', (mode, query, isDown, cookies) => {
    const { store } = start(mode, query);
    expect(selectIsBackendDown(store.getState())).toBe(isDown);
    expect(Object.fromEntries(Object.keys(cookies).map((name) => [name, getCookie(name)]))).toEqual(cookies);
  });

  test('fail the start in the host', () => {
    expect(() => start('mirrow', '?soap=a')).toThrow(/^mirrow param parsing failure/);
  });

  test('are logged without their values', () => {
    const { host } = start('sso', '?code=secret&podId=7');
    expect(host.logMessage).toHaveBeenCalledWith(
      expect.objectContaining({ message: 'urlParams on /launch are: code, podId' }),
    );
  });
});

describe('signing in on a page of its own', () => {
  const session = {
    sessionId: 'web-1',
    signalRUrl: 'https://hub',
    initialAgentState: 'BusyOnBreak',
    systemSettings: [{ name: 'autoAvailEnabled', value: 'TRUE' }],
  };
  const answers: Record<string, unknown> = {
    '/proxy/api/auth/sso/session': { sessionDetails: session, loggedOutUrl: '/bye' },
    '/proxy/api/auth/mirrow/web/session': { ...session, signOutUrl: '/bye' },
    '/proxy/api/session/100': session,
  };
  const register = registrationActions.setRegistrationRequested({ phoneNumber: '100' });

  test.each([
    ['sso', [authenticationActions.setSsoAuthenticationRequested({ code: 'c', podId: '7' })], '/bye', 'SESSION=1'],
    ['ucode', [authenticationActions.setUCodeAuthenticationRequested({ uCode: 'u' }), register], '/bye', 'SESSION=1'],
    ['sts', [register], undefined, ''],
  ] as const)('by %s', async (mode, actions, loggedOutUrl, backendCookie) => {
    const { config, requests } = await startScriptedProxy((url) => ({
      data: answers[url],
      headers: { 'set-cookie': ['SESSION=1'] },
    }));
    const { store } = start(mode, '', config);
    for (const action of actions) store.dispatch(action);

    await expect
      .poll(() => requests.find(({ url }) => url.endsWith('/state/web-1')))
      .toMatchObject({
        body: expect.stringContaining('BusyOnBreak'),
        headers: { 'x-forwarded-domain': location.hostname },
      });
    expect(requests.at(-1)?.headers.session ?? '').toBe(backendCookie);
    expect(selectIsPhoneRegistered(store.getState())).toBe(true);
    expect(store.getState().agentStatus.settings.forceToAvailable).toBe(true);
    expect(getCookie('loggedOutUrl')).toBe(loggedOutUrl);
  });

  test.each([
    ['without a session', {}, { isDown: false, podId: '7' }],
    ['that the number is taken', { status: 403, data: { code: 'PHONE_EXT_IN_USE' } }, { isDown: false, podId: '7' }],
    ['that it has too many requests', { status: 429 }, { isDown: false, podId: '7' }],
    ['that the pod is unknown', { status: 404 }, { isDown: false, podId: undefined }],
    ['that the sign-in is not valid', { status: 401 }, { isDown: true, podId: undefined }],
  ])('fails when the backend answers %s', async (_, answer, expected) => {
    const { config } = await startScriptedProxy(() => answer);
    const { store } = start('sts', '?podId=7', config);
    store.dispatch(register);
    const registration = () => store.getState().registration.phoneNumberRegistration;
    await expect.poll(registration).toMatchObject({ isInError: true, isRegistered: false });
    expect({ isDown: selectIsBackendDown(store.getState()), podId: getCookie('podId') }).toEqual(expected);
  });

  test('announces only a call that still rings when the agent has allowed notices', async () => {
    let allow = (_: NotificationPermission) => {};
    const answer = new Promise<NotificationPermission>((resolve) => {
      allow = resolve;
    });
    const shown = vi.fn();
    vi.stubGlobal('Notification', Object.assign(shown, { requestPermission: () => answer }));
    onTestFinished(() => void vi.unstubAllGlobals());
    const { store, host } = start('sts');
    host.isFeatureEnabled.mockReturnValue(true);
    for (const callId of ['gone', 'ringing']) {
      store.dispatch(callStateActions.setIncomingCall({ caller: { callId, name: callId }, direction: 'inbound' }));
    }
    allow('granted');
    await expect.poll(() => shown.mock.calls).toEqual([['ringing', expect.anything()]]);
  });
});

describe('the link to the host', () => {
  test('is replaced by a second start, and is deaf on a page of its own', () => {
    const first = start();
    first.host.language$.next('fr-CA');
    expect(first.store.getState()).toMatchObject({ app: { language: 'fr-CA' }, email: { language: 'fr-CA' } });

    const second = start('sts');
    second.host.language$.next('de');
    expect(first.host.language$.observed).toBe(false);
    expect(selectLanguage(second.store.getState())).toBeUndefined();
  });

  test('pushes the call bar, also after the host has thrown at a push', () => {
    const { host, store } = start();
    const destination = { id: '9', destinationType: 'Company' } as const;
    store.dispatch(
      personalSettingsActions.setPersonalSettingsSucceeded({
        ...defaultPersonalSettings,
        isCallRecordingEnabled: true,
      }),
    );
    store.dispatch(callStateActions.setIncomingCall({ caller: { callId: 'c1' }, direction: 'inbound' }));
    expect(selectCallBarState(store.getState()).isCallRecordingEnabled).toBe(false);

    host.updateCallBarState.mockImplementationOnce(() => {
      throw new Error('The bar is gone');
    });
    host.showTransfer$.next(undefined);
    store.dispatch(
      callForwardActions.forwardInboundCallToThirdParty({ caller: {}, destination, transferType: 'CONTROLLED_START' }),
    );
    store.dispatch(callStateActions.setWarmTransferMode());
    expect(host.updateCallBarState.mock.lastCall).toMatchObject([
      {
        firstCall: { mode: CallMode.TransferDialling },
        prospectiveParticipant: destination,
        isCallRecordingEnabled: true,
      },
    ]);
  });
});

describe('the store', () => {
  test('lets an embedder’s middleware stop an action, but not replace it', () => {
    const { store } = start();
    const heard = vi.fn();
    const replacing: Middleware = () => (next) => (action) => {
      heard(action);
      next(appActions.setLanguage('ja'));
    };
    const removers = [addDynamicMiddleware(replacing), addDynamicMiddleware(replacing)];
    store.dispatch(appActions.setLanguage('de'));
    expect(heard).toHaveBeenCalledTimes(2);

    removers.push(addDynamicMiddleware(() => () => () => {}));
    store.dispatch(appActions.setLanguage('nl'));
    expect(selectLanguage(store.getState())).toBe('de');

    for (const remove of removers) remove();
    store.dispatch(appActions.setLanguage('it'));
    expect(selectLanguage(store.getState())).toBe('it');
  });

  test('imports a state, but keeps its host and survives broken text', () => {
    const { store, host } = start();
    store.dispatch(importState(JSON.stringify({ app: { language: 'es' }, kessaInterop: {} })));
    expect(() => store.dispatch(importState('{'))).toThrow(SyntaxError);
    expect(store.getState()).toMatchObject({
      app: { language: 'es' },
      applicationConfigState: { applicationConfig: { isLoading: false } },
    });
    expect(store.getState().kessaInterop).toBe(host);
  });
});
