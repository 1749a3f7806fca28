import { expect, test, vi } from 'vitest';
import { hostPageLeft } from '#shared/channels/names';
import { channels } from '../messaging/channels';
import { page } from '../testing/fake-shell';
import { DiagnosticConfigurationService } from './diagnostic-configuration-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

test('keeps the newest endpoint of each name in its first place, until the user signs out or the page goes', () => {
  const service = new DiagnosticConfigurationService();
  service.initialize();
  const endpoint = (name: string, url: string) => ({ name, url });

  page.send('register-diagnostic-handler', [endpoint('chat', 'old'), endpoint('voice', 'voice')]);
  page.send('register-diagnostic-handler', [endpoint('chat', 'new')]);
  expect(service.diagnosticHandlers).toEqual([endpoint('chat', 'new'), endpoint('voice', 'voice')]);

  for (const forget of [() => page.send('clear-diagnostic-handlers'), () => channels.emit(hostPageLeft)]) {
    page.send('register-diagnostic-handler', [endpoint('chat', 'new')]);
    forget();
    expect(service.diagnosticHandlers).toEqual([]);
  }
});
