import { Injectable, Injector, inject } from '@angular/core';
import { StrellModalService } from '#pages/kit/modal-service';
import { WidgetConfigurationModalComponent } from './widget-configuration-modal';

@Injectable()
export class AddWidgetService {
  private readonly modals = inject(StrellModalService);
  private readonly injector = inject(Injector);

  openCreateWidgetModal(): void {
    void this.modals.open(WidgetConfigurationModalComponent, { injector: this.injector, disableClose: true });
  }
}
