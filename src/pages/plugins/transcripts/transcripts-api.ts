import { Injectable, inject } from '@angular/core';
import { TranscriptsNotificationEvents } from '#shared/channels/transcripts';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { injectConfiguration } from '../registry/plugin-context';

/** Shows a call's transcript in the one window that the main process keeps for it. */
@Injectable({ providedIn: 'root' })
export class TranscriptsApi {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly url = injectConfiguration('transcripts').core.apiUrl;
  private shownCallId?: string;

  start(): void {
    this.authentication.logout$.subscribe(() => this.close());
  }

  /** Rejects when there is no token to be had. @param status "Active" unless it is given. */
  async open(callId: string, status?: string): Promise<void> {
    const authToken = await this.authentication.getAccessToken();
    this.shownCallId = callId;
    this.bus.notify(TranscriptsNotificationEvents.OpenTranscripts, { callId, authToken, url: this.url, status });
  }

  updateStatus(callId: string, status: string): void {
    if (callId === this.shownCallId)
      this.bus.notify(TranscriptsNotificationEvents.UpdateTranscriptsStatus, { callId, status });
  }

  /** Unless it shows another call by now. Without an id, whichever it shows. */
  close(callId = this.shownCallId): void {
    if (callId === this.shownCallId) this.bus.notify(TranscriptsNotificationEvents.CloseTranscripts, { callId });
  }
}
