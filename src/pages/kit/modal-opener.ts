import { Dialog, type DialogRef } from '@angular/cdk/dialog';
import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { Injectable, Injector, inject, type Type } from '@angular/core';
import type { StrellModalOptions } from './modal-service';

@Injectable({ providedIn: 'root' })
export class ModalOpener {
  // As a popover, a dialog would lie in the browser's top layer, over the toasts and tooltips.
  private readonly dialog = Injector.create({
    parent: inject(Injector),
    providers: [{ provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } }, { provide: Dialog }],
  }).get(Dialog);
  private opened = 0;

  open<Result, Content>(component: Type<Content>, options: StrellModalOptions): DialogRef<Result, Content> {
    return this.dialog.open<Result, unknown, Content>(component, {
      ...options,
      ariaLabelledBy: `strell-modal-heading-${this.opened++}`,
      backdropClass: 'strell-modal-backdrop',
      panelClass: 'strell-modal-panel',
      // The page decides which modals outlive a navigation.
      closeOnNavigation: false,
    });
  }
}
