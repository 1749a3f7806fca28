/*
 * Checks how a deployment file becomes the configuration that the rest of the program reads, and
 * which faults stop the start or only warn. The shell and the local service are replaced by mocks,
 * while the files are really read and parsed. Most tests take the text of the local deployment,
 * change a piece of it, and load the result through a temporary file. The loaded deployment is
 * module state that outlasts a test, so a test that reads it loads its own first.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { createPluginConfigurations } from '#shared/configuration/entries';
import { app } from '#shell';
import { ConfigurationService } from './configuration-service';
import { getDeployment, loadDeployment } from './deployment';
import { ensureLocalService } from './local-service';

// The repository's `deployments` lie beside `src` as the built ones lie beside the application folder.
vi.mock('#shell', () => ({
  app: { keepEnvironment() {}, addSwitch: vi.fn(), folder: () => join(import.meta.dirname, '../..') },
}));
// Two different ports, so that a test can tell which of them ended up in an address: 4567 for
// plain requests, 4568 for the secure ones.
vi.mock('./local-service', () => ({
  ensureLocalService: vi.fn(async () => ({ port: 4567, secure: { port: 4568, keyDigest: 'digest' } })),
}));

/**
 * Kept as text, not parsed, because the tests change it by replacing exact pieces. Rewording the
 * deployment file can leave a replacement without effect.
 */
const local = readFileSync(join(import.meta.dirname, '../../../deployments/local.json'), 'utf8');
const folder = mkdtempSync(join(tmpdir(), 'deployment-'));
const file = join(folder, 'own.json');

/**
 * The temporary file is named by its full path, which is no plain name, so loadDeployment takes it
 * as it stands and doesn't look among the named deployments. The promise is returned unawaited for
 * tests that expect a rejection.
 */
function load(content: string): Promise<void> {
  writeFileSync(file, content);
  vi.stubEnv('KESSA_DEPLOYMENT', file);
  return loadDeployment();
}

// Without the variable loadDeployment falls back to "local". The mocks' calls are cleared because
// several tests expect that no service was started.
beforeEach(() => {
  vi.stubEnv('KESSA_DEPLOYMENT', undefined);
  vi.clearAllMocks();
});
afterAll(() => rmSync(folder, { recursive: true }));

test('the default deployment points at the local service and reports to that alone', async () => {
  await loadDeployment();
  const { builtInConfigurationFiles: files, publicDnsServers } = getDeployment();
  expect(files.voicemails.core.apiUrl).toBe('http://api.orvane.localhost:4567');
  // The file is parsed twice, first with port 1 and then with the service's port; what readers get
  // must come from the second pass.
  expect(JSON.stringify(files)).not.toContain('{port}');
  const { appInsights, openTelemetry, analytics } = files.core.core;
  const scripts = [analytics.heap, analytics.appcues, analytics.pendo].map(({ scriptUrl }) => scriptUrl);
  for (const url of [appInsights.ingestionUrl, openTelemetry.splunk.url, ...scripts]) {
    expect(url).toContain('//127.0.0.1:4567/');
  }
  expect(publicDnsServers).toEqual({});
  // The meeting host is mapped to the secure port, 4568, not to the 4567 of the other addresses.
  expect(app.addSwitch).toHaveBeenCalledWith('host-resolver-rules', 'MAP meeting.vossa-local.blue 127.0.0.1:4568');
  expect(Object.keys(files)).toHaveLength(32);
  // The same object under another name, not a copy.
  expect(createPluginConfigurations(files).contactsV2).toBe(files.contacts);
});

test('a deployment of a hosted service starts no local one, and trusts no further key', async () => {
  // Takes out the wish for a local service and points the plain loopback addresses at a host. The
  // addresses with a host name of their own follow below.
  const hosted = local
    .replace('"localService": true,', '')
    .replaceAll('http://127.0.0.1:{port}', 'https://orvane.example');
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => complaint.mockRestore());
  await load(hosted.replaceAll(/(http|ws):(\/\/\w+\.orvane)\.localhost:\{port\}/g, '$1s:$2.example'));
  const forgotten = '"plugins.notifications-hub.notificationsHubApiUrls.0" holds "{port}"';
  expect(complaint).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(forgotten));
  expect(new ConfigurationService().core.apiUrl).toBe('https://api.orvane.example');
  expect(ensureLocalService).not.toHaveBeenCalled();
  expect(app.addSwitch).not.toHaveBeenCalled();
});

// Each row gives a piece of the local deployment, what replaces its first occurrence, and a part
// of the expected message. An unknown member alone would only warn; in the "xOfset" row the
// renaming also takes the required "xOffset" away.
test.each([
  ['"protocol": "orvane",', '', '"core.protocol" is missing'],
  [
    '"scriptUrl": "http://127.0.0.1:{port}/telemetry/heap/{id}/agent.js",',
    '',
    '"core.analytics" must be given a "scriptUrl"',
  ],
  ['"quorbex"', '["quorbex"]', '"plugins.authentication.clientSecret" must be a text'],
  ['"xOffset"', '"xOfset"', '"plugins.notifications-window.xOfset" is not a known member'],
  ['"7d"', '"7"', '"core.loggerOptions.logKeepingTime" must be a number of days'],
  ['api.orvane.localhost:{port}/user', 'id.example/user', '.authenticationIssuer" must be an address that begins'],
  ['"localService": true', '"localService": false', '"core.apiUrl" holds "{port}"'],
  ['"quorbex"', 'quorbex', 'is not valid JSON'],
])('%s written as %s stops the start: %s', async (right, wrong, message) => {
  // A rejection becomes its text. Should the load succeed, the result is undefined and the next
  // expectation fails.
  const failure = await load(local.replace(right, wrong)).catch(String);
  expect(failure).toContain(file);
  expect(failure).toContain(message);
  // The client secret's value must not reach the message, even in the last row, where the JSON is
  // broken right at that value.
  expect(failure).not.toContain('quorbex');
  // The check with a stand-by port comes before the service is asked for, so a faulty file starts
  // nothing.
  expect(ensureLocalService).not.toHaveBeenCalled();
});

test('complaints stand one a line, and unknown members are among them', async () => {
  const wrong = local.replace('"protocol": "orvane"', '"protocoll": "orvane", "next": 1').replace('"quorbex"', '7');
  const failure = await load(wrong).catch(String);
  // The first line is the heading and is cut off. Missing and mistyped members come before unknown
  // ones, so "core.protocoll" stands after the complaint about the secret.
  expect(failure?.split('\n').slice(1)).toEqual([
    '  "core.protocol" is missing',
    '  "plugins.authentication.clientSecret" must be a text',
    '  "core.protocoll" is not a known member',
    '  "core.next" is not a known member',
  ]);
});

test('a file of the first version still serves, and so does one of a later version, with a warning', async () => {
  const first = readFileSync(join(import.meta.dirname, 'fixtures/first-deployment.json'), 'utf8');
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => complaint.mockRestore());
  await load(first);
  expect(complaint).not.toHaveBeenCalled();

  // Adds an unknown member both directly in an entry and inside a list item, where the complaint
  // gives the item's index: "legalDocs.0.b".
  await load(
    first.replace('"legalDocs": [', '"nextSetting": {}, "legalDocs": [{ "id": "", "href": "http://a", "b": 1 }, '),
  );
  expect(complaint).toHaveBeenCalledExactlyOnceWith(
    expect.stringContaining(
      'serves, but:\n  "plugins.settings.nextSetting" is not a known member\n  "plugins.settings.legalDocs.0.b" is not',
    ),
  );
});

test('an origin that allows nothing is named, and stops no start', async () => {
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => complaint.mockRestore());
  // Only the last pattern, at index 2, is complained about: unlike the other two it has no scheme.
  const patterns = ['wss://*.acme.example:*', 'https://acme.example/signalr', '*.acme.example:*'];
  await load(
    local.replace('"additionalOriginPatterns": []', `"additionalOriginPatterns": ${JSON.stringify(patterns)}`),
  );
  expect(complaint.mock.calls.flat()).toEqual([
    expect.stringMatching(/serves, but:\n {2}".*additionalOriginPatterns\.2" allows nothing.*$/),
  ]);
});

test('a missing deployment is named', async () => {
  // A plain name, so it is looked up as nowhere.json among the named deployments.
  vi.stubEnv('KESSA_DEPLOYMENT', 'nowhere');
  await expect(loadDeployment()).rejects.toThrow(/nowhere\.json can't be read \(ENOENT\)/);
});

test('a custom time-out changes no entry, and nor can a reader', async () => {
  await loadDeployment();
  const reader = new ConfigurationService(5000);
  // Only the time-out differs from the entry, which still says 10,000 below.
  expect(reader.notifications).toEqual({ textNotificationTimeout: 5000, xOffset: 0, yOffset: 16, windowWidth: 400 });
  expect(reader.getPluginConfiguration('notifications-window').textNotificationTimeout).toBe(10_000);
  expect(reader.getPluginConfiguration('call-history')).toEqual({});
  // Entries are shared by all readers, so a change must throw instead of reaching the others.
  expect(() => reader.core.corsSensitiveDomains.push('host')).toThrow();
  expect(() => reader.getConfiguration('toString' as 'core')).toThrow('no configuration entry');
});
