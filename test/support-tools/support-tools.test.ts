/*
 * Drives the application against a local service and checks what its diagnostics and logs show the
 * user and send out. Every test gets a user and a service of its own, provokes events through the
 * windows or the service's controls, and compares what the service then holds, polling where a
 * report may take a while. Order matters throughout: an outage is switched on before the action it
 * has to break, and the application quits before its last records and files are judged.
 */
import { readdirSync, readFileSync, symlinkSync, truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { watchTokenRequests } from '../sign-in/stage';
import { accessibilityFaults } from '../support/accessibility';
import { centerOf } from '../support/contact-center';
import { copyProduct, type RunningProduct, startProduct } from '../support/product';
import { received, summaries, writeSilentDeployment } from '../support/receivers';
import { openLoginWindow, signIn, signOut, submitLogin } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';
import { userWithService } from '../support/user-with-service';

/** Opens the diagnostic tool from a window, waits for all checks, and closes it again. */
async function diagnose(product: RunningProduct, from: Page) {
  await from.keyboard.press('Control+Shift+Alt+B');
  const tool = await product.page('/diagnostic/');
  // A page that is still empty shows no "Wait" either, so without this row the poll below could
  // pass before any check is listed.
  await tool.getByText('CallCenter WebSocket').waitFor();
  await expect.poll(() => tool.getByText('Wait', { exact: true }).count()).toBe(0);
  // Gives the row headings, so that a failed expectation names the checks and not just their
  // number.
  const marked = (name: string) => tool.locator(`tr:has([aria-label=${name}]) th`).allInnerTexts();
  const result = {
    green: await marked('Success'),
    red: await marked('Error'),
    faults: await accessibilityFaults(tool),
  };
  // With `runBeforeUnload`, `close` does not wait until the page is gone. The event is awaited for
  // that, and its listener is set up first so that a quick close is not missed.
  await Promise.all([tool.waitForEvent('close'), tool.close({ runBeforeUnload: true })]);
  return result;
}

test('the tool finds a dead endpoint, before and after the sign-in, and the logs reach user and support', async () => {
  const { home, service } = await userWithService();
  const product = await startProduct({ home, args: ['--call-mode=webRtc'] });
  const host = await product.hostPage();
  const login = await openLoginWindow(product);
  const signedOut = await diagnose(product, login);
  // Before the sign-in exactly 18 checks must pass. The empty lists match only empty lists, so one
  // red check or one accessibility fault fails the test.
  expect(signedOut).toMatchObject({ green: { length: 18 }, red: [], faults: [] });

  await submitLogin(login, 'user');
  await host.waitForSelector('app-chat-screen .strell-row');
  await service.control('outage', { kind: 'down', area: 'localization' });
  const signedIn = await diagnose(product, host);
  expect(signedIn).toMatchObject({
    green: expect.arrayContaining(['Account events']),
    red: ['Localization API'],
    faults: [],
  });

  await openTab(host, 'settings');
  // The link points to a file that does not exist: its name is in the folder, but reading it
  // fails. The archive must still be saved, and the user told which log it lacks.
  symlinkSync('gone', join(product.userData, 'logs/lost.log'));
  await host.getByRole('button', { name: 'Save logs' }).click();
  await host.getByText('The logs are in your downloads folder.').waitFor();
  await host.getByText('missing or cut short: lost.log').waitFor();
  expect(readdirSync(join(home.path, 'Downloads'))).toEqual([expect.stringMatching(/^logs .*Z\.zip$/)]);

  // From here on sending fails, both when the user asks for it and when the service does: the
  // first must show in the window, the second in the application's log.
  await service.control('outage', { kind: '500', area: 'telemetry' });
  await host.getByRole('button', { name: 'Send logs' }).click();
  await host.getByText('The logs could not be sent.').waitFor();
  await service.control('request-logs');
  await expect.poll(() => product.log()).toContain('Failed to handle export remote logs notification');

  await service.control('outage', { kind: 'off' });
  await service.control('request-logs');
  // The list must hold exactly one upload, so neither of the two attempts during the outage may
  // appear in it.
  await expect.poll(() => summaries(service, 'log-upload')).toEqual([expect.stringMatching(/^user, .* log-.*\.csv/)]);

  // A collector that never answers doesn't keep the application alive, and neither do logs that are being saved.
  await service.control('outage', { kind: 'slow', area: 'telemetry', seconds: 3600 });
  writeFileSync(join(product.userData, 'logs/endless.log'), '');
  // Stretches the empty file to 100 billion bytes without writing them, so that saving is still
  // under way when the application quits.
  truncateSync(join(product.userData, 'logs/endless.log'), 1e11);
  await host.getByRole('button', { name: 'Save logs' }).click();
  // Quitting before the partial file exists would not test an interrupted save.
  await expect.poll(() => readdirSync(join(home.path, 'Downloads'))).toContainEqual(expect.stringMatching(/\.part$/));
  expect(await product.quit()).toBe(0);
  // Only the archive of the first save may be left; the partial one has to be gone after the quit.
  expect(readdirSync(join(home.path, 'Downloads'))).toEqual([expect.stringMatching(/\.zip$/)]);
  expect(readdirSync(join(product.userData, 'unsent-telemetry'))).toEqual([expect.stringMatching(/\.json$/)]);
  const aboutSending = (await summaries(service, 'app-insights')).filter((summary) => summary.includes('/telemetry/'));
  expect(aboutSending).toEqual([]);
});

test('an operator gets both processes from their first record on, with the user and without a secret', async () => {
  const { home, service } = await userWithService();
  await service.control('feature', { flag: 'core.logging.appInsightsEnableInfoTracing' });
  const args = ['--diag', '--call-mode=webRtc', 'orvane://chat/amara?code=linked-code'];
  // Nothing listens there: what goes to this machine needs no proxy.
  const product = await startProduct({ home, args, env: { http_proxy: 'http://127.0.0.1:9' } });
  const host = await product.hostPage();
  // Has to watch before the first sign-in, as the secrets that are searched for at the end come
  // from the first exchange.
  const exchanges = watchTokenRequests(host);
  const reports = () => summaries(service, 'app-insights');
  await expect
    .poll(reports)
    .toEqual(
      expect.arrayContaining([
        'Orvane-desktop-client MessageData [Main process] [Application Information] Start',
        'Orvane-desktop-client MetricData Shell application ready(ms)',
        'Orvane-web-client MessageData [MainWindow process] [Device Information] Start',
        'Orvane-web-client MetricData Host user interface ready(ms)',
        'Orvane-web-client PageviewData /authentication',
      ]),
    );

  await signIn(product, 'agent');
  await expect.poll(() => summaries(service, 'analytics')).toContain('heap.addUserProperties [{"user_roles":"agent"}]');
  // Read while the agent is signed in; the id is used after the sign-out, as a value that must not
  // turn up in any report.
  const [{ id: sessionId = '' } = {}] = (await centerOf(service)).sessions;
  await signOut(host);

  await signIn(product);
  // Carries the id twice, in the path and in the query. The report expected below has `{id}` in
  // the path and no query.
  const address = `${service.origin}/proxy/api/session/statistics/${sessionId}?sid=${sessionId}`;
  await host.evaluate((url) => fetch(url).then(() => {}), address);
  await host.evaluate(() => {
    // Thrown from a timer, the error reaches the page as an uncaught one; thrown directly, it
    // would only reject this `evaluate`.
    setTimeout(() => {
      throw new Error('The timer broke');
    });
  });
  await product.send('logger-service:log', 3, 'A request failed', { url: address });
  await expect
    .poll(() => summaries(service, 'analytics'))
    .toEqual(
      expect.arrayContaining([
        'heap.identify ["740100"]',
        expect.stringContaining('Appcues.identify ["kessa_client_740100"'),
        expect.stringMatching(/^pendo.initialize .*"account":\{"id":"5d0c7e52-/),
      ]),
    );
  await signOut(host);
  // Has the SDK send its batch now.
  await host.evaluate(() => dispatchEvent(new Event('pagehide')));
  await expect
    .poll(reports)
    .toEqual(
      expect.arrayContaining([
        'Orvane-web-client MetricData Time to first navigation after logging app(ms)',
        'Orvane-web-client MessageData [MainWindow process] Logout happened',
        `Orvane-web-client RemoteDependencyData GET ${service.origin}/proxy/api/session/statistics/{id}`,
      ]),
    );
  await product.quit();
  await expect.poll(() => summaries(service, 'otlp')).toContain('system [Main process] Exiting');

  // An exact list: the error must be reported once, not a second time by another route.
  expect((await reports()).filter((summary) => summary.includes('The timer broke'))).toEqual([
    'Orvane-web-client ExceptionData The timer broke',
  ]);
  const all = await received(service);
  // Takes the latest match, since a text can occur in several records of the two sign-ins.
  const recordOf = (text: string) => JSON.stringify(all.findLast(({ summary }) => summary.includes(text))?.record);
  expect(recordOf('PageviewData /main/settings')).toContain('"ai.user.authUserId":"740100"');
  // The name belongs to a record made while the user was signed in, and must be missing from the
  // one made at the exit, after the sign-out.
  expect(recordOf('error [Main process] A request failed')).toContain('Robin Ashby');
  expect(recordOf('system [Main process] Exiting')).not.toContain('Robin Ashby');
  // Where no session id is found, the searched text takes its place. The two texts differ, so two
  // missing ids do not count as equal.
  const sessionOf = (text: string) => /[\w-]+-session-\d+/.exec(recordOf(text))?.[0] ?? text;
  expect(sessionOf('system [MainWindow process] [Device Information]')).toBe(
    sessionOf('system [Main process] Exiting'),
  );

  const secrets = ['code', 'code_verifier', 'access_token', 'refresh_token', 'id_token'].map(
    (name) => exchanges[0]?.[name],
  );
  // A field missing from the exchange would be searched for as the word "undefined", and the real
  // secret would go unchecked.
  expect(secrets).not.toContain(undefined);
  const logs = join(product.userData, 'logs');
  const engineLog = readdirSync(logs).find((name) => name.startsWith('advanced-log-')) ?? '';
  const written = JSON.stringify(all) + readFileSync(join(logs, engineLog), 'utf8');
  // Keeps the values that were found, so a failure shows which one leaked.
  expect([...secrets, sessionId, 'linked-code'].filter((secret) => written.includes(`${secret}`))).toEqual([]);
});

test('what is switched off loads no code and makes no request', async () => {
  const { home, service } = await userWithService();
  const application = copyProduct(home.temp);
  const sdks = readdirSync(application, { recursive: true, encoding: 'utf8' }).filter((name) =>
    /applicationinsights|app-insights-sdk|open-telemetry-logger/.test(name),
  );
  // If the pattern matched no files, nothing would be replaced below and the test would prove
  // nothing.
  expect(sdks).toHaveLength(4);
  // Loading any of these now throws, and the message is looked for in the output after the quit.
  for (const name of sdks) writeFileSync(join(application, name), 'throw new Error("An SDK was loaded")');

  const env = { KESSA_DEPLOYMENT: writeSilentDeployment(home.temp) };
  const { product, host } = await startSignedIn('user', { home, env, program: join(application, 'main.js') });
  expect(await host.evaluate(() => ['heap', 'Appcues', 'pendo'].filter((vendor) => vendor in window))).toEqual([]);
  await openTab(host, 'settings');
  // `count` does not wait, so the neighbouring button has to be there before the absence of the
  // other means anything.
  await host.getByRole('button', { name: 'Save logs' }).waitFor();
  expect(await host.getByRole('button', { name: 'Send logs' }).count()).toBe(0);
  await product.quit();
  expect(product.log()).not.toMatch(/An SDK was loaded|Telemetry could not/);
  expect(await received(service)).toEqual([]);
});
