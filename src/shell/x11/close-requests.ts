import type { Recorder } from 'x11';
import { ask, XServer } from './x-server';

const clientMessage = 33;
const sentByClient = 0x80;

/**
 * The window manager tells only the browser that the user wants a window closed, and that waits for the page, however
 * long it hangs. So we read along.
 */
export class CloseRequests {
  private readonly listeners = new Map<number, () => void>();
  private isReading = false;

  /** @returns What stops the listening. */
  listen(window: number, listener: () => void): () => void {
    this.listeners.set(window, listener);
    // All windows belong to the same client.
    if (!this.isReading) void this.read(window);
    this.isReading = true;
    return () => this.listeners.delete(window);
  }

  /** The server streams what it records over a connection that can do nothing else. */
  private async read(window: number): Promise<void> {
    const x = await XServer.connect();
    const record = x && (await ask<Recorder>((reply) => x.client.require('record', reply)));
    if (!record) return;
    const context = x.client.AllocID();
    // Named by the part that all its ids share: the window itself may be gone by now.
    const owner = window & ~x.display.resource_mask;
    record.CreateContext(context, 0, [owner], [{ deliveredEvents: { first: clientMessage, last: clientMessage } }]);
    const onData = ({ data }: { data: Buffer }) => {
      if (data.length < 16 || (data.readUInt8() & ~sentByClient) !== clientMessage) return;
      const isClose = data.readUInt32LE(12) === x.atoms.WM_DELETE_WINDOW;
      if (isClose) this.listeners.get(data.readUInt32LE(4))?.();
    };
    // The owner too may have ended.
    record.EnableContext(context, onData, () => {});
  }
}
