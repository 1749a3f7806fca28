import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { StrellIcon } from '../../kit/icon';
import { DesktopLanguageService } from '../localization/desktop-language-service';
import { HostMainWindowService } from './host-main-window-service';

/** The frameless window's top strip, by which it is moved. */
@Component({
  selector: 'app-title-bar',
  imports: [StrellIcon],
  templateUrl: './title-bar.html',
  styleUrl: './title-bar.css',
  host: { '(dblclick)': 'onDoubleClick($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TitleBarComponent {
  protected readonly window = inject(HostMainWindowService);
  private readonly transloco = inject(TranslocoService);
  private readonly language = toSignal(inject(DesktopLanguageService).language$);

  /** The bar is there before the language is set, when the pipe would fetch the default language in vain. */
  protected label(action: 'MINIMIZE' | 'MAXIMIZE' | 'RESTORE' | 'CLOSE'): string | null {
    return this.language() ? this.transloco.translate(`CORE.TITLE_BAR.${action}`) : null;
  }

  protected onDoubleClick(event: MouseEvent): void {
    if (this.window.hasWindowActions) return;
    event.preventDefault();
    this.window.titleDblClicked();
  }
}
