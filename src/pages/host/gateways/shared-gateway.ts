/*
 * Holds the shared-components API that bootstrap receives and forwards avatar requests to it;
 * until bootstrap has supplied one, generateAvatar ends in the assertion inside present.
 */
import { Injectable } from '@angular/core';
import type { ApiMap } from '../core-api/plugin-api-map';
import { present } from './present';

/** The host's way to the shared-components plugin. */
@Injectable({ providedIn: 'root' })
export class SharedGateway {
  private sharedComponentsApi?: ApiMap['sharedComponentsApi'];

  bootstrap({ sharedComponentsApi }: Pick<ApiMap, 'sharedComponentsApi'>): void {
    this.sharedComponentsApi = sharedComponentsApi;
  }

  generateAvatar(name: string, size: number): string {
    return present(this.sharedComponentsApi, 'sharedPluginApi').generateAvatar(name, size);
  }
}
