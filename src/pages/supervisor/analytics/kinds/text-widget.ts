/*
 * Holds what the text kinds share: the inputs, the language, and a font size bound to the host
 * element. A subclass supplies the text and its template, and tests isMeasured there before it
 * draws.
 */
import { computed, Directive, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { KessaCcIntegrationService } from '../host-gateway/kessa-cc-integration-service';
import type { LiveWidget, WidgetDimensions } from './live-widget';
import { fontSizeFor } from './sizes';

/** A kind that shows its value as one text, which grows with the tile. */
@Directive({ host: { '[style.font-size.px]': 'size().fontSize', '[style.line-height.px]': 'size().lineHeight' } })
export abstract class TextWidget {
  readonly widget = input.required<LiveWidget>();
  readonly widgetDimensions = input.required<WidgetDimensions>();

  /**
   * Undefined until the host has given a language. The built-in formatters then use the default
   * locale of the runtime, and the text is computed again when the language comes.
   */
  protected readonly language = toSignal(inject(KessaCcIntegrationService).language$);
  protected readonly size = computed(() => fontSizeFor(this.widgetDimensions()));
  /**
   * Without this test, a tile of 0 by 0 would briefly show its text in the smallest font.
   */
  protected readonly isMeasured = computed(
    () => this.widgetDimensions().width > 0 && this.widgetDimensions().height > 0,
  );
}
