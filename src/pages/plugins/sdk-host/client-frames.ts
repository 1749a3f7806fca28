import { Injectable, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';

export interface ClientFrame {
  readonly element: HTMLIFrameElement;
  readonly origin: string;
  readonly ready: Subject<void>;
  readonly removed: Subject<void>;
}

/** The frames whose clients the client host answers. It hands them the user's token: register only the service's own. */
@Injectable({ providedIn: 'root' })
export class ClientFrames {
  private readonly frames = new Set<ClientFrame>();

  /** Whether the client host runs. It doesn't hear what a client asks before that, so show a frame only meanwhile. */
  readonly areServed = signal(false);

  /** Lasts as long as the subscription, and has a value whenever the client says that it is ready to be shown. */
  register(element: HTMLIFrameElement, origin: string): Observable<void> {
    return new Observable((subscriber) => {
      const frame = { element, origin, ready: new Subject<void>(), removed: new Subject<void>() };
      this.frames.add(frame);
      frame.ready.subscribe(subscriber);
      return () => {
        this.frames.delete(frame);
        frame.removed.next();
      };
    });
  }

  senderOf({ source, origin }: MessageEvent): ClientFrame | undefined {
    // A frame that is not in the document has no window, and a message from a closed window no source.
    if (!source) return undefined;
    return [...this.frames].find((frame) => frame.element.contentWindow === source && frame.origin === origin);
  }
}
