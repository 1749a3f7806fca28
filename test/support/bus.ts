import { vi } from 'vitest';
import type { AppNotification } from '../../src/shared/channels/types';
import type { RunningProduct } from './product';

/** Records what the main process publishes on the host's bus from now on. Errors become their messages. */
export async function watchBus(product: RunningProduct) {
  await product.inHost(({ ipcRenderer }) => {
    const records: unknown[] = [];
    Object.assign(globalThis, { records });
    ipcRenderer.on('notifications:app-notification', (_event, record) => records.push(record));
  });
  const all = async (): Promise<AppNotification[]> =>
    JSON.parse(
      await product.inHost(() =>
        JSON.stringify(Reflect.get(globalThis, 'records'), (_key, value) =>
          value instanceof Error ? value.message : value,
        ),
      ),
    );
  const payloads = async (type: string) =>
    (await all()).filter((record) => record.type === type).map(({ payload }) => payload);

  /** Sends a record, and gives the first later one that fits. */
  async function ask(type: string, payload: unknown, fits: (record: AppNotification) => boolean) {
    const { length } = await all();
    await product.notify(type, payload);
    return vi.waitUntil(async () => (await all()).slice(length).find(fits), { timeout: 30_000, interval: 25 });
  }
  return { payloads, ask };
}
