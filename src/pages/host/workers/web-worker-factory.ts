import { Injectable } from '@angular/core';
import { WebWorkerClient } from './web-worker-client';

@Injectable({ providedIn: 'root' })
export class WebWorkerFactory {
  /** Worker scripts lie beside the host page's folder. */
  create(name: string): WebWorkerClient {
    return new WebWorkerClient(`../${name}`);
  }
}
