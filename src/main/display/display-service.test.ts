import { switchMap } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { desktop } from '../testing/fake-shell';
import { DisplayService } from './display-service';

vi.mock('#shell', () => import('../testing/fake-shell'));

test('follows the primary display and its metrics, and no other display', () => {
  let primary = { id: 'laptop', size: 1 };
  Object.assign(desktop, { primaryDisplay: () => primary });
  const service = new DisplayService();
  const seen: unknown[] = [];
  service.primaryDisplayChanged$
    .pipe(switchMap((display) => service.listenDisplayEvents(display)))
    .subscribe((display) => seen.push(display));

  desktop.emit('display-added', {}, { id: 'monitor', size: 2 });
  desktop.emit('display-metrics-changed', {}, { id: 'monitor', size: 3 });
  primary = { id: 'laptop', size: 4 };
  desktop.emit('display-metrics-changed', {}, primary);
  primary = { id: 'monitor', size: 3 };
  desktop.emit('display-removed', {}, { id: 'laptop', size: 4 });

  expect(seen).toEqual([
    { id: 'laptop', size: 1 },
    { id: 'laptop', size: 4 },
    { id: 'monitor', size: 3 },
  ]);
});
