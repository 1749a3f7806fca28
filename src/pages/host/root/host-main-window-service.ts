/*
 * Keeps the window's maximized state as a signal and forwards window commands to the preloaded
 * API. The state has three sources: the query in initialize, the change events, and the page's own
 * maximize and unmaximize calls.
 */
import { Injectable, inject, signal } from '@angular/core';
import { WindowEvents } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { PRELOADED_API } from '../../common/bridge/preloaded-api';

/** The window around the host page. */
@Injectable({ providedIn: 'root' })
export class HostMainWindowService {
  private readonly preloadedApi = inject(PRELOADED_API);
  private readonly channels = inject(BridgeChannelAdapter);
  private readonly window = this.preloadedApi.windowManagement;
  private readonly maximized = signal(false);

  /** Whether the page draws the window's buttons. On macOS the system does. */
  readonly hasWindowActions = this.preloadedApi.machineInformation.platform === 'win32';
  readonly isMaximized = this.maximized.asReadonly();

  constructor() {
    // This also catches changes that did not start on the page.
    this.channels.on(WindowEvents.StateChanged, (_event, state) => this.maximized.set(state.maximized));
  }

  async initialize(): Promise<void> {
    // The signal starts as false, so a window that is already maximized looks restored until this
    // answer is in.
    this.maximized.set(await this.window.isMaximized());
  }

  close(): void {
    this.window.close();
  }

  destroy(): void {
    this.window.destroy();
  }

  minimize(): void {
    this.window.minimize();
  }

  hide(): void {
    this.window.hide();
  }

  maximize(): void {
    // Set ahead of the command, so that the buttons swap without waiting. A later state event
    // overrides the guess.
    this.maximized.set(true);
    this.window.maximize();
  }

  unmaximize(): void {
    this.maximized.set(false);
    this.window.unmaximize();
  }

  titleDblClicked(): void {
    this.channels.send(WindowEvents.TitleDblClicked);
  }
}
