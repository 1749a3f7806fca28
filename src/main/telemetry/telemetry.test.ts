import { expect, test, vi } from 'vitest';
import { hostPageLeft } from '#shared/channels/names';
import { channels } from '../messaging/channels';
import { page } from '../testing/fake-shell';
import { Telemetry } from './telemetry';

vi.mock('#shell', () => import('../testing/fake-shell'));
const sdk = vi.hoisted(() => {
  const tags: Record<string, string> = {};
  const users: (string | undefined)[] = [];
  return { tags, users, context: { tags, keys: { userAuthUserId: 'id', userAccountId: 'email' } } };
});
vi.mock('./app-insights-sdk', () => ({
  startAppInsights: async () => ({
    client: { context: sdk.context, flush() {}, trackTrace: () => sdk.users.push(`${sdk.tags.id}${sdk.tags.email}`) },
  }),
}));
vi.mock('#shared/telemetry/open-telemetry-logger', () => ({
  OpenTelemetryLogger: class {
    emit = ({ attributes: { userDetails } }: { attributes: { userDetails: object } }) =>
      sdk.users.push(Object.values(userDetails).join(''));
  },
}));

test('neither collector hears of a user whose host page has left', async () => {
  const on = { isEnabled: true };
  const coreConfig = { appInsights: on, openTelemetry: on, productInformation: {} } as never;
  const telemetry = new Telemetry({ coreConfig, deviceId: 'a', showsDiagnostics: false, onLoadFailure: console.error });
  telemetry.initialize();
  const log = () => {
    telemetry.appInsights.trackLogEntry({ label: '', message: '', data: [] }, 4);
    telemetry.openTelemetryLogProcessor.log(4, { label: '', message: '', data: [] });
  };
  page.send('app-insights-telemetry:contact-context', 'robin', '@a');
  page.send('open-telemetry:send-user-details', { userId: 'robin', userEmail: '@a', userName: '' });
  log();
  channels.emit(hostPageLeft);
  log();
  await telemetry.start();

  expect(sdk.users.sort()).toEqual(['', '', 'robin@a', 'robin@a']);
});
