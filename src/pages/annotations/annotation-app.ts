/*
 * Puts the drawing page's elements into the document and starts the drawing code on them once they
 * exist. From then on that code works on the DOM directly, finding elements by id, and Angular
 * only supplies the logger and the language.
 */
import { type AfterViewInit, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { LoggerService } from '#shared/logging/logger-service';
import { WindowArgsService } from '../common/window-args/window-args-service';
import { type AnnotationElementIds, startDrawing } from './drawing/start-drawing';

/**
 * Must match the ids in the template below; a renamed element would no longer be found.
 */
const elementIds: AnnotationElementIds = {
  canvasElementId: 'annotation-canvas',
  annotationButtonElementId: 'annotation-button',
  colorPickerElementId: 'annotation-color-picker',
  tooltipElementId: 'annotation-tooltip',
  colorElementId: 'annotation-color',
};

/** Lays out the drawing surface and the presenter's pen, and hands both to the drawing library. */
@Component({
  selector: 'app-root',
  template: `
    <canvas id="annotation-canvas" class="annotation-canvas"></canvas>
    <div id="annotation-button" class="annotation-enabler-button" hidden>
      <button type="button" class="pen-container"><span id="annotation-pen" class="pen"></span></button>
      <div id="annotation-color-picker" class="color-picker" role="group"></div>
      <div id="annotation-color" class="color-chosen"></div>
      <div id="annotation-tooltip" class="tooltip" role="tooltip" hidden></div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnnotationAppComponent implements AfterViewInit {
  private readonly logger = inject(LoggerService);
  private readonly language = inject(WindowArgsService).getLanguage();

  /**
   * Not earlier: `startDrawing` looks up the canvas by id at once, and in the constructor the
   * template isn't rendered yet.
   */
  ngAfterViewInit(): void {
    const { logger, language } = this;
    logger.debug('plenova-annotation-drawing initializing with params', elementIds, language);
    startDrawing(elementIds, { log: (...values) => logger.debug('[Screen annotations]', ...values) }, language);
  }
}
