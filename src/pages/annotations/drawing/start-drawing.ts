/*
 * Wires the messages of the preloaded API to one shared surface, on which attendees and presenter
 * both draw. Attendee records go straight on to the annotators, which check them. The presenter's
 * settings arrive in a message of their own, and only then, if they allow it, is the presenter's
 * pen made and offered.
 */
import { assertIsDefined } from '#shared/assertions/assert';
import type { AnnotationPreloadedApi } from '#shared/channels/annotation-preloaded-api';
import { Annotators } from './annotators';
import { PresenterPen } from './presenter-pen';
import { Surface } from './surface';
import { drawingTexts } from './texts';

export interface AnnotationElementIds {
  canvasElementId: string;
  annotationButtonElementId: string;
  colorPickerElementId: string;
  tooltipElementId: string;
  colorElementId: string;
}

declare const preloadedApi: AnnotationPreloadedApi;

function element(id: string): HTMLElement {
  const found = document.getElementById(id);
  assertIsDefined(found, id);
  return found;
}

/** Takes over the page's elements, and draws what the attendees and the presenter draw. */
export function startDrawing(
  ids: AnnotationElementIds,
  logger: { log(...values: unknown[]): void },
  language?: string,
): void {
  const api = preloadedApi;
  const canvas = element(ids.canvasElementId) as HTMLCanvasElement;
  const surface = new Surface(canvas);
  const annotators = new Annotators(surface, (record) => logger.log('Ignored a malformed record', record));
  // Lifts the pens too, or a stroke still under way would go on from a point before the clearing.
  const clear = () => {
    annotators.liftPens();
    surface.erase();
  };
  if (language) document.documentElement.lang = language;

  api.onInitializePresenter((_event, presenter) => {
    // Kept from 1 to 50: 0 becomes 1, 80 becomes 50, and without a value the present width stays.
    surface.strokeWidth = Math.min(Math.max(presenter.strokeWidth ?? surface.strokeWidth, 1), 50);
    annotators.showsNames = presenter.showAnnotatorTooltip ?? annotators.showsNames;
    annotators.hideNameAfterMs = presenter.hideAnnotatorTooltipTimeInMs ?? annotators.hideNameAfterMs;
    // The settings above hold for the attendees' lines either way; without a presenter's pen, its
    // button just stays hidden.
    if (!presenter.presenterCanAnnotate) return;
    new PresenterPen(api, presenter.windowId, {
      canvas,
      button: element(ids.annotationButtonElementId),
      picker: element(ids.colorPickerElementId),
      tooltip: element(ids.tooltipElementId),
      chosenColor: element(ids.colorElementId),
      surface,
      texts: drawingTexts(language),
    }).offer();
  });
  api.onAddAnnotator((_event, annotator) => annotators.update(annotator));
  // Shares its method with adding, which creates the annotator or changes it, whichever is needed.
  api.onUpdateAnnotatorColor((_event, annotator) => annotators.update(annotator));
  api.onUpdateShowAnnotationTooltip((_event, shows) => (annotators.showsNames = Boolean(shows)));
  api.onAddCcoordinate((_event, stroke) => annotators.draw(stroke));
  api.onRemoveAnnotator((_event, annotator) => annotators.remove(annotator));
  api.onClearScreen(clear);
  // On a display of another size, the lines no longer point at anything.
  api.onResetPenPosition(clear);
}
