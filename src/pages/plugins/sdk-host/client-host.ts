import { catchError, defer, filter, map, merge, of, Subject, takeUntil } from 'rxjs';
import { type ClientRequest, type HostAnswer, sdkProtocol } from '#shared/platform-sdk/messages';
import type { ClientFrame, ClientFrames } from './client-frames';
import { answersTo, isClientRequest, streamOf } from './client-methods';
import type { ClientServices } from './client-services';

type Listen = (type: 'message', handler: (event: MessageEvent) => void) => void;

export interface ClientHostOptions {
  source: { addEventListener: Listen; removeEventListener: Listen };
  services: ClientServices;
  frames: ClientFrames;
}

/** Serves the clients in registered frames, from `start` until the sign-out. Whoever else asks gets no answer at all. */
export class ClientHost {
  private readonly stopped = new Subject<void>();
  private readonly subscribed = new Subject<{ frame: ClientFrame; stream: string }>();

  constructor(private readonly options: ClientHostOptions) {}

  start(): void {
    const { source, services, frames } = this.options;
    if (frames.areServed()) return;
    source.addEventListener('message', this.receive);
    frames.areServed.set(true);
    services.authentication.loggedIn$.pipe(takeUntil(this.stopped)).subscribe((loggedIn) => {
      if (loggedIn) return;
      this.dispose();
      // The next user's clients must not get what this user's have pushed.
      services.context.dispose();
    });
  }

  dispose(): void {
    this.options.source.removeEventListener('message', this.receive);
    this.options.frames.areServed.set(false);
    this.stopped.next();
  }

  private readonly receive = (event: MessageEvent): void => {
    const frame = this.options.frames.senderOf(event);
    if (frame && isClientRequest(event.data)) this.serve(frame, event.data);
  };

  private serve(frame: ClientFrame, request: ClientRequest): void {
    const { services } = this.options;
    // A client that reloads asks for its streams again, and can't end the earlier ones.
    const stream = streamOf(request);
    if (stream) this.subscribed.next({ frame, stream });
    const replaced = this.subscribed.pipe(filter((later) => later.frame === frame && later.stream === stream));

    defer(() => answersTo(request, { ...services, frame }))
      .pipe(
        map((value) => ({ value })),
        catchError((error) => {
          services.logging.warn('[ClientHost] Failed to serve a client', request.method, String(error));
          return of({ failed: true as const });
        }),
        takeUntil(merge(this.stopped, frame.removed, replaced)),
      )
      .subscribe((outcome) => {
        const answer: HostAnswer = { protocol: sdkProtocol, id: request.id, ...outcome };
        // With the origin named, the browser drops the answer if the frame has gone elsewhere in the meantime.
        frame.element.contentWindow?.postMessage(answer, frame.origin);
      });
  }
}
