/*
 * Drives the service through the fake shell: lock events go in by the desktop, questions by the
 * page, as the host window would ask them.
 */
import { expect, test, vi } from 'vitest';
import { logger } from '../logging/logger';
import { desktop, page } from '../testing/fake-shell';
import { PowerMonitorService } from './power-monitor-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

const ask = (seconds: number) => page.invoke('desktop-state:get-idle-state', seconds);

test('answers "locked" from a lock to its end, otherwise what the system says, and logs changes only', async () => {
  const logged = vi.spyOn(logger, 'debug').mockReturnValue();
  // Acts as a system idle for between one and three minutes: idle at a threshold of 60 seconds,
  // active at 180.
  desktop.idleState.mockImplementation(async (seconds) => (seconds <= 60 ? 'idle' : 'active'));
  const service = new PowerMonitorService();
  const locked = vi.fn();
  service.locked$.subscribe(locked);
  service.initialize();
  expect([await ask(180), await ask(180), await ask(60)]).toEqual(['active', 'active', 'idle']);
  // Three answers but two logs, since the second "active" repeats the first.
  expect(logged).toHaveBeenCalledTimes(2);

  desktop.emit('lock-screen');
  // A repeated lock must not reach locked$ subscribers again.
  desktop.emit('lock-screen');
  expect(await ask(180)).toBe('locked');
  desktop.emit('unlock-screen');
  expect(await ask(180)).toBe('active');
  expect(locked).toHaveBeenCalledOnce();

  desktop.idleState.mockRejectedValueOnce(new Error('The browser is gone'));
  expect(await ask(180)).toBe('unknown');
});
