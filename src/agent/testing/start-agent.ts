import type { Action } from '@reduxjs/toolkit';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished } from 'vitest';
import type { CenterReport } from '../../../service/contact-center/controls';
import { startContactCenter } from '../../../test/support/contact-center';
import { addDynamicMiddleware } from '../app/dynamic-middleware';
import { startMirrowModeApp } from '../app/start';
import { createAppStore } from '../app/store';
import { type MountedAgent, mountAgent } from '../embedder/mount';
import { clearSession } from '../features/session';
import { type LogLevel, storeLanguage } from '../model';
import { type AppStore, authenticationActions, type HostFeature, type RootState, setStore } from '../state';
import { createRecordingHost, type RecordingHost } from './recording-host';

export type ContactCenter = Awaited<ReturnType<typeof startContactCenter>>;

/** One local service for the file, as new in every test. Its members are there once a test runs. */
export function useContactCenter(login?: 'agent' | 'supervisor'): ContactCenter {
  const stage = {} as ContactCenter;
  beforeAll(async () => {
    Object.assign(stage, await startContactCenter(login));
  });
  beforeEach(async () => {
    await stage.service.control('reset');
  });
  afterAll(() => stage.service.stop());
  return stage;
}

export interface AgentOptions {
  /** The host's features that are on. */
  features?: HostFeature[];
  /** Draws the views into the document, for `screen` and `userEvent`. */
  views?: boolean;
  language?: string;
}

export interface TestAgent {
  store: AppStore;
  dispatch: AppStore['dispatch'];
  host: RecordingHost;
  /** Every action so far, in order. */
  actions: Action[];
  select<Value>(selector: (state: RootState) => Value): Value;
  /** `await agent.expect(selectToast).toBeDefined()` waits until that holds. */
  expect<Value>(selector: (state: RootState) => Value): ReturnType<typeof expect.poll<Value>>;
  /** The messages that reached the host's log. */
  logged(level: LogLevel): string[];
  /** What the service holds of the agent's session. */
  session(): Promise<CenterReport['sessions'][number] | undefined>;
  signIn(accessToken?: string): void;
}

/** The real store and workers, started as the host starts them, but not signed in. It ends with the test. */
export function prepareAgent(stage: ContactCenter, { features, views, language = 'en' }: AgentOptions = {}): TestAgent {
  const host = createRecordingHost(features);
  const { store } = createAppStore({ kessaInterop: host });
  const actions: Action[] = [];
  const stopRecording = addDynamicMiddleware(() => (next) => (action) => {
    actions.push(action as Action);
    next(action);
  });

  // The views follow real sockets and timers, which no test can wrap in React's `act`.
  if (views) Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  const element = document.body.appendChild(document.createElement('div'));
  let mounted: MountedAgent | undefined;
  host.finishAuthorization.mockImplementation(() => {
    if (views) mounted ??= mountAgent(store, element);
  });
  host.navigate.mockImplementation(async (route) => {
    history.replaceState(null, '', `/contact-center/${route}`);
    mounted?.showRoute(route);
  });
  // Not on `leave$`: the root would send the test's page away.
  host.leave.mockImplementation(() => void clearSession());

  onTestFinished(async () => {
    mounted?.unmount();
    element.remove();
    // Else the next test's agent would still be in the text of this one.
    document.body.click();
    await stage.service.control('outage', { kind: 'off' });
    await clearSession();
    stopRecording();
    history.replaceState(null, '', '/');
  });

  setStore(store);
  startMirrowModeApp(store, stage.location);
  storeLanguage(language);
  host.language$.next(language);

  const select = <Value>(selector: (state: RootState) => Value) => selector(store.getState());
  return {
    store,
    host,
    actions,
    dispatch: store.dispatch,
    select,
    expect: <Value>(selector: (state: RootState) => Value) => expect.poll(() => select(selector), { interval: 10 }),
    logged: (level: LogLevel) =>
      host.logMessage.mock.calls.flatMap(([record]) => (record.level === level ? record.message : [])),
    session: async () => (await stage.center()).sessions[0],
    signIn(accessToken = stage.accessToken) {
      const { phoneNumber, podId } = stage.location;
      store.dispatch(authenticationActions.setMirrowAuthenticationRequested({ accessToken, phoneNumber, podId }));
    },
  };
}

/** An agent who is signed in to the local service and connected to its hubs, with the status NotSet. */
export async function startAgent(stage: ContactCenter, options?: AgentOptions): Promise<TestAgent> {
  const agent = prepareAgent(stage, options);
  agent.signIn();
  // A busy machine may draw the first views for longer than a connection may take to start. The next attempt is made
  // five seconds after that.
  await expect.poll(agent.session, { interval: 10, timeout: 20_000 }).toMatchObject({ isRegistered: true });
  if (options?.views) await agent.expect(() => document.getElementById('navTabs')).not.toBeNull();
  await agent.expect(({ agentStatus }) => agentStatus.previousStatusChange).toBeGreaterThan(0);
  return agent;
}
