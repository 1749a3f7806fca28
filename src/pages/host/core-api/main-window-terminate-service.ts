import { Injectable, inject } from '@angular/core';
import { HostMainWindowService } from '../root/host-main-window-service';

@Injectable({ providedIn: 'root' })
export class MainWindowTerminateService {
  private readonly mainWindow = inject(HostMainWindowService);

  /** Destroys the window at once, also when the application would run on in the background. */
  close(): void {
    this.mainWindow.destroy();
  }
}
