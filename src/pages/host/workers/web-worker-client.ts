/*
 * Wraps a worker so that callers see streams of payloads by message type. One listener feeds all
 * messages into a subject, which each stream filters.
 */
import { filter, map, type Observable, Subject, take } from 'rxjs';

interface WorkerMessage {
  type: string;
  payload?: unknown;
}

/** Exchanges `{ type, payload }` with a dedicated worker. */
export class WebWorkerClient {
  private readonly messages = new Subject<WorkerMessage>();
  private readonly worker: Worker;

  constructor(scriptUrl: string) {
    this.worker = new Worker(scriptUrl);
    // Data that is null or undefined yields a message without a type, which no listener for a
    // string matches.
    this.worker.addEventListener('message', ({ data }) =>
      this.messages.next({ type: data?.type, payload: data?.payload }),
    );
  }

  send(type: string, payload?: unknown): void {
    this.worker.postMessage({ type, payload });
  }

  /** Posts at once: subscribe before the current task ends. */
  sendAndReceive<Answer>(type: string, payload?: unknown): Observable<Answer> {
    this.send(type, payload);
    // Answers are matched by type alone: two open requests of one type both take the first.
    return this.startListening<Answer>(type).pipe(take(1));
  }

  /**
   * Nothing is replayed, so messages from before the subscription are lost.
   */
  startListening<Payload>(type: string): Observable<Payload> {
    return this.messages.pipe(
      filter((message) => message.type === type),
      map(({ payload }) => payload as Payload),
    );
  }

  handleError(listener: (event: ErrorEvent) => void): void {
    this.worker.addEventListener('error', listener);
  }
}
