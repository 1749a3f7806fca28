import { DialogRef } from '@angular/cdk/dialog';
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellModal } from '#pages/kit/modal';
import { STRELL_TEXT } from '#pages/kit/texts';
import type { DataSourceDefinition } from '#shared/contact-center/dashboard';
import { DataSourcesService } from '../catalogues/data-sources-service';
import { compatibleWidgetTypes } from '../catalogues/widget-data-types';
import { WidgetsService } from '../catalogues/widgets-service';
import { DashboardGridService, type WidgetConfiguration } from '../grid/dashboard-grid-service';

const maxTitleLength = 255;

/** Choosing a metric proposes its name and offers the views that can show it. */
@Component({
  selector: 'app-widget-configuration-modal',
  imports: [FormsModule, StrellModal, TranslocoPipe],
  templateUrl: './widget-configuration-modal.html',
  styles: 'strell-modal { width: 420px; } .form { display: grid; gap: var(--space-4); padding-block: var(--space-2); }',
  host: { '(keydown.escape)': 'dismiss()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetConfigurationModalComponent {
  private readonly grid = inject(DashboardGridService);
  private readonly modal = inject(DialogRef);
  private readonly kitText = inject(STRELL_TEXT);
  private readonly kinds = toSignal(inject(WidgetsService).availableWidgets$, { requireSync: true });

  protected readonly dataSources = toSignal(inject(DataSourcesService).availableDataSources$, { requireSync: true });
  protected readonly datasource = signal<DataSourceDefinition | undefined>(undefined);
  protected readonly title = linkedSignal({ source: this.datasource, computation: (chosen) => chosen?.name ?? '' });
  protected readonly compatibleWidgets = computed(() =>
    compatibleWidgetTypes(this.datasource()?.dataType ?? '', this.kinds()),
  );
  protected readonly type = linkedSignal(() =>
    this.compatibleWidgets().length === 1 ? this.compatibleWidgets()[0] : undefined,
  );

  protected readonly titleError = computed(() => {
    const { length } = this.title();
    if (length === 0) return this.kitText('INPUT.REQUIRED');
    return length > maxTitleLength ? this.kitText('INPUT.MAX_LENGTH').replace('{{max}}', `${maxTitleLength}`) : '';
  });

  /** Undefined while the form is invalid, as with a metric that has no period. */
  protected readonly configuration = computed((): WidgetConfiguration | undefined => {
    const [datasource, kind] = [this.datasource(), this.type()];
    const period = datasource?.periods[0]?.type;
    if (!datasource || !kind || !period || this.titleError()) return undefined;
    return {
      title: this.title(),
      type: kind.type,
      version: kind.version,
      datasource: { type: datasource.type, version: datasource.version },
      period: { period },
      filters: [],
    };
  });

  protected onSubmit(): void {
    const configuration = this.configuration();
    if (!configuration) return;
    this.grid.createWidget(configuration);
    this.modal.close();
  }

  protected dismiss(): void {
    this.modal.close();
  }
}
