import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { WebWorkerFactory } from './web-worker-factory';

class EchoWorker extends EventTarget {
  postMessage(data: unknown): void {
    // Answers in a later task, as a real worker does, so that a caller can subscribe after
    // sending.
    setTimeout(() => this.dispatchEvent(new MessageEvent('message', { data })));
  }
}

describe('a worker client', () => {
  it('answers a request with the first later message of its type', () => {
    new HostStage();
    vi.stubGlobal('Worker', EchoWorker);
    const client = TestBed.inject(WebWorkerFactory).create('echo.js');
    const all = collect(client.startListening('sum'));
    client.send('other', 1);
    const answers = collect(client.sendAndReceive('sum', 2));
    client.send('sum', 3);
    vi.advanceTimersByTime(0);

    // `other` is filtered out; the request ends with 2, while the listener also gets 3.
    expect([answers, all]).toEqual([[2], [2, 3]]);
  });
});
