import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import type { IpcRenderer, PushListener } from '#shared/channels/preloaded-api';
import type { PushArguments, PushChannel } from '#shared/channels/types';
import { PRELOADED_API } from './preloaded-api';

/** The page's channels to the main process. */
@Injectable({ providedIn: 'root' })
export class BridgeChannelAdapter implements IpcRenderer {
  private readonly ipcRenderer = inject(PRELOADED_API).ipcRenderer;

  readonly on = this.ipcRenderer.on;
  readonly off = this.ipcRenderer.off;
  readonly once = this.ipcRenderer.once;
  readonly removeListener = this.ipcRenderer.removeListener;
  readonly send = this.ipcRenderer.send;
  readonly invoke = this.ipcRenderer.invoke;

  /** The arguments of each message that the main process pushes on a channel. */
  stream<Channel extends PushChannel>(channel: Channel): Observable<PushArguments<Channel>> {
    return new Observable((subscriber) => {
      const listener: PushListener<Channel> = (_event, ...args) => subscriber.next(args);
      this.on(channel, listener);
      return () => this.off(channel, listener);
    });
  }
}
