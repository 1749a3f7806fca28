/*
 * Renders the root view and checks its dealings with the outside: the signals of the host, and the
 * reports that leave through the network. The host is a recording one whose streams the first test
 * feeds by hand. The two reporting tests share a helper that replaces fetch and gathers what is
 * sent, then look in that text for what must and must not be there.
 */
import { Blob } from 'node:buffer';
import { addBreadcrumb, captureException } from '@sentry/react';
import { act, cleanup, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { type AppConfig, defaultAppConfig, rememberSessionId, traceToAppInsights } from '../model';
import { appConfigActions, errorActions } from '../state';
import { createRecordingHost } from '../testing/recording-host';
import { renderView } from '../testing/render-view';
import { AppRoot } from './app-root';

// Stubbed globals would otherwise stay in place for the next test.
afterEach(() => vi.unstubAllGlobals());

test('follows the host offline and online, and leaves once', async () => {
  const [open, close] = [vi.fn(), vi.fn()];
  vi.stubGlobal('open', open).stubGlobal('close', close);
  const host = createRecordingHost();
  const { countOf } = renderView(<AppRoot />, { interop: host });
  // The store starts without a configuration, so mounting asks for one.
  expect(countOf(appConfigActions.appConfigRequested)).toBe(1);

  act(() => host.offline$.next(true));
  expect(screen.getByRole('alert').textContent).toBe('Waiting for Internet connection');
  // The first leave ends all subscriptions to the host. The second leave and the last online
  // signal therefore go unheard, which is why one opened window and one hidden error are expected
  // below, not two.
  for (const signal of [host.online$, host.leave$, host.leave$, host.online$]) signal.next(true);

  // The redirect waits for the session to be cleared, which is asynchronous.
  await expect.poll(() => close).toHaveBeenCalled();
  expect(open.mock.calls).toEqual([['about:blank', '_self']]);
  expect(countOf(errorActions.hideNoConnectionError)).toBe(1);
});

/** Returns all that has been sent so far. */
function renderReporting(config: Partial<AppConfig>): () => string {
  const bodies: unknown[] = [];
  // With XMLHttpRequest gone, the recorded fetch is the way out that remains.
  vi.stubGlobal('XMLHttpRequest', undefined).stubGlobal(
    'fetch',
    async (target: string | Request, init?: RequestInit) => {
      // A call with an address has its body in the options. A Request carries its own, which has
      // to be read.
      bodies.push(typeof target === 'string' ? init?.body : await target.text());
      return new Response('{}');
    },
  );
  // A request can't read the Blob of jsdom.
  vi.stubGlobal('Blob', Blob);
  rememberSessionId('secret-session');
  const { dispatch } = renderView(<AppRoot />, { before: [appConfigActions.setAppType('mirrow')] });
  dispatch(appConfigActions.appConfigSucceeded({ ...defaultAppConfig, ...config }));
  // Joined anew at each call, so polling sees bodies that arrive later.
  return () => bodies.join();
}

test('error reports start with a dsn, and hold neither session id nor launch query', async () => {
  const sent = renderReporting({ sentry: { dsn: 'https://key@reports.invalid/1' } });
  // Lets dynamic imports finish, so that the breadcrumb and the error come after them.
  await vi.dynamicImportSettled();
  addBreadcrumb({ data: { url: 'https://proxy.invalid/sessions/secret-session?uCode=secret-code' } });
  captureException(new Error('No answer for secret-session'));

  await expect.poll(sent).toContain('No answer for [hidden]');
  expect(sent()).toContain('https://proxy.invalid/sessions/[hidden]');
  // The session id and the launch code both start with this, so one check covers the two.
  expect(sent()).not.toContain('secret-');
});

test('telemetry starts with a key, and tracked requests hold no session id', async () => {
  const sent = renderReporting({ appInsights: { instrumentationKey: 'key', disableFetchTracking: false } });
  await vi.dynamicImportSettled();
  // This call has no body of its own, so the address that is looked for below comes from the
  // telemetry about it.
  await fetch('https://proxy.invalid/sessions/secret-session', {});
  traceToAppInsights('Presence differs', {});

  // What is queued goes out when the root ends.
  cleanup();

  await expect.poll(sent).toContain('/sessions/[hidden]');
  expect(sent()).toContain('Presence differs');
  expect(sent()).not.toContain('secret-');
});
