import { Injectable, Injector, inject } from '@angular/core';
import { StrellModalService } from '#pages/kit/modal-service';
import { WidgetConfigurationModalComponent } from './widget-configuration-modal';

@Injectable()
export class AddWidgetService {
  private readonly modals = inject(StrellModalService);
  private readonly injector = inject(Injector);

  private isOpening = false;

  /** Once for a double click, which the first dialog's late code would answer with two. */
  async openCreateWidgetModal(): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    try {
      await this.modals.open(WidgetConfigurationModalComponent, { injector: this.injector, disableClose: true });
    } finally {
      this.isOpening = false;
    }
  }
}
