import { expect, test, vi } from 'vitest';
import { page } from '../testing/fake-shell';
import { DiagnosticConfigurationService } from './diagnostic-configuration-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

test('keeps the newest endpoint of each name in its first place, until the user signs out', () => {
  const service = new DiagnosticConfigurationService();
  service.initialize();
  const endpoint = (name: string, url: string) => ({ name, url });

  page.send('register-diagnostic-handler', [endpoint('chat', 'old'), endpoint('voice', 'voice')]);
  page.send('register-diagnostic-handler', [endpoint('chat', 'new')]);
  expect(service.diagnosticHandlers).toEqual([endpoint('chat', 'new'), endpoint('voice', 'voice')]);

  page.send('clear-diagnostic-handlers');
  expect(service.diagnosticHandlers).toEqual([]);
});
