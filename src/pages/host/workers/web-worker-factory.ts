import { Injectable, inject, NgZone } from '@angular/core';
import { WebWorkerClient } from './web-worker-client';

@Injectable({ providedIn: 'root' })
export class WebWorkerFactory {
  private readonly zone = inject(NgZone);

  /** Worker scripts lie beside the host page's folder. */
  create(name: string): WebWorkerClient {
    return new WebWorkerClient(`../${name}`, this.zone);
  }
}
