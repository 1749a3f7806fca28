import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class CacheControlService {
  private readonly drops = new Subject<string>();
  readonly dropCache$ = this.drops.asObservable();

  /** The kind "all" means every cache; other kinds are agreed between the plugins. */
  requestCacheDrop(kind: string): void {
    this.drops.next(kind);
  }
}
