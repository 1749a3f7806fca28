import type { DialogConfig, DialogRef } from '@angular/cdk/dialog';
import { Injectable, Injector, inject, type Type } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface StrellModalEntry {
  componentInstance: unknown;
  dismiss(): void;
}

export type StrellModalOptions = Pick<DialogConfig, 'data' | 'injector' | 'role' | 'disableClose'>;

@Injectable({ providedIn: 'root' })
export class StrellModalService {
  private readonly injector = inject(Injector);
  private readonly entries = new BehaviorSubject<StrellModalEntry[]>([]);

  /** The open modals, oldest first. */
  readonly activeInstances$ = this.entries.asObservable();

  /** Opens a component whose template is a `strell-modal`. A dismissed modal closes without a result. */
  async open<Result, Content = unknown>(
    component: Type<Content>,
    options: StrellModalOptions = {},
  ): Promise<DialogRef<Result, Content>> {
    // Loaded at first use: this service exists from the start, the overlay code need not.
    const { ModalOpener } = await import('./modal-opener');
    const modal = this.injector.get(ModalOpener).open<Result, Content>(component, options);

    const entry = { componentInstance: modal.componentInstance, dismiss: () => modal.close() };
    modal.closed.subscribe(() => this.entries.next(this.entries.value.filter((other) => other !== entry)));
    this.entries.next([...this.entries.value, entry]);
    return modal;
  }
}
