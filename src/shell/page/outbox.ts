import type { Target } from '../browser/connection';
import { type Command, receiverName } from '../common/wire';

const receive = `function (batch) { return ${receiverName}(batch); }`;

/**
 * Commands on their way to a page. One batch travels at a time, so that one which finds its document gone can wait,
 * still first in line, for the next document. A document is known by the unique id of its isolated context.
 */
export class Outbox {
  private waiting: { text: string; onlyFor?: string }[] = [];
  private reader?: { target: Target; document: string };
  private isSending = false;
  private isClosed = false;

  /** @param onlyFor The one document to which the command means something. */
  add(command: Command, onlyFor?: string): void {
    if (this.isClosed) return;
    this.waiting.push({ text: JSON.stringify(command), onlyFor });
    void this.send();
  }

  resume(target: Target, document: string): void {
    this.reader = { target, document };
    void this.send();
  }

  pause(): void {
    this.reader = undefined;
  }

  close(): void {
    this.pause();
    this.isClosed = true;
    this.waiting = [];
  }

  private async send(): Promise<void> {
    if (this.isSending) return;
    this.isSending = true;
    while (this.reader && this.waiting.length > 0) {
      const { reader } = this;
      const batch = this.waiting.filter(({ onlyFor }) => !onlyFor || onlyFor === reader.document);
      this.waiting = [];
      try {
        await deliver(reader.target, reader.document, `[${batch.map(({ text }) => text).join()}]`);
      } catch (error) {
        // After any other failure the old document may have got the batch, and nothing must arrive twice.
        if (!this.isClosed && /uniqueContextId not found|Cannot find context/.test(String(error)))
          this.waiting = batch.concat(this.waiting);
        if (this.reader === reader) this.pause();
      }
    }
    this.isSending = false;
  }
}

/**
 * @param batch A list of commands, as JSON.
 * @returns What the handler of the last one gave, if that is a plain value.
 */
export async function deliver(target: Target, document: string, batch: string, userGesture = false): Promise<unknown> {
  const { result } = await target.send('Runtime.callFunctionOn', {
    uniqueContextId: document,
    functionDeclaration: receive,
    arguments: [{ value: batch }],
    returnByValue: true,
    awaitPromise: true,
    userGesture,
  });
  return result.value;
}
