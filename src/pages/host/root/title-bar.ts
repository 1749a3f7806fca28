/*
 * Draws the title bar's labels and handles its double click. The labels have two sources: the
 * delivered texts for the startup language, requested once at creation, and the translation
 * service as soon as a language is set. Both arrive as signals, so the template follows the switch
 * by itself.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { from } from 'rxjs';
import { StrellIcon } from '../../kit/icon';
import { DesktopLanguageService } from '../localization/desktop-language-service';
import { MissingKeysHandler } from '../localization/missing-keys-handler';
import { findText } from '../localization/translation';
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
  private readonly languageService = inject(DesktopLanguageService);
  /**
   * Undefined until the service first emits, which is how label tells that no language is set yet.
   */
  private readonly language = toSignal(this.languageService.language$);
  private readonly delivered = toSignal(
    from(inject(MissingKeysHandler).getDelivered(this.languageService.startupLanguage())),
  );

  /** The bar is there before the language is set, which may take seconds: until then the delivered texts serve. */
  protected label(action: 'MINIMIZE' | 'MAXIMIZE' | 'RESTORE' | 'CLOSE'): string | undefined {
    // "CLOSE", for example, gives "CORE.TITLE_BAR.CLOSE", and the same key serves both sources.
    const key = `CORE.TITLE_BAR.${action}`;
    return this.language() ? this.transloco.translate(key) : findText(this.delivered(), key);
  }

  protected onDoubleClick(event: MouseEvent): void {
    // Where the page draws the buttons, the double click is left alone; elsewhere the main process
    // is told of it.
    if (this.window.hasWindowActions) return;
    event.preventDefault();
    this.window.titleDblClicked();
  }
}
