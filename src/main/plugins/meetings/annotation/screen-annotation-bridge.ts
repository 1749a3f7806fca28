/*
 * Receives the annotation and preview requests of meeting pages and republishes them as typed
 * events, each with the sending page first. Most payloads go through as they came; shared screens
 * are resolved to displays and strokes are parsed on the way. It also answers a page that asks
 * whether annotation can be hosted here. Listeners should be attached to the emitter before
 * messages come in, because it replays nothing.
 */
import { EventEmitter } from 'node:events';
import {
  AnnotationEventNames,
  AnnotationQueries,
  meetingClientAeroDisabledEvent,
  ScreenPreviewEventNames,
} from '#shared/channels/annotations';
import type { PresenterDisplayInfo, SharedScreenData } from '#shared/channels/types';
import { app, type Display, desktop, type MessageEvent, type Page } from '#shell';
import { channels } from '../../../messaging/channels';
import { failedToHandle, guarded } from '../../guarded';
import type { MeetingContext } from '../meeting-context';
import { resolveDisplay } from './resolve-display';

const { Connect, ColorUpdated, ShowAnnotationTooltipUpdated, RemoveAnnotator, ClearScreen, StopWindow } =
  AnnotationEventNames;
const { Create, Clear, Destroy } = ScreenPreviewEventNames;

/**
 * Channels whose payload needs no work here. The event type is derived from this list, so an entry
 * added here is both forwarded and typed.
 */
const passedOn = [
  Connect,
  ColorUpdated,
  ShowAnnotationTooltipUpdated,
  RemoveAnnotator,
  ClearScreen,
  StopWindow,
  Create,
  Clear,
  Destroy,
] as const;

/** The requests of meeting pages, with their displays resolved and their strokes parsed. */
export type AnnotationEvents = EventEmitter<
  Record<(typeof passedOn)[number], [sender: Page, payload?: unknown]> & {
    [AnnotationEventNames.ScreenId]: [sender: Page, display?: PresenterDisplayInfo];
    [AnnotationEventNames.Map]: [sender: Page, stroke: object];
    [ScreenPreviewEventNames.Preview]: [sender: Page, display?: Display];
  }
>;

function parseStroke(text: string): object | undefined {
  try {
    const stroke: unknown = JSON.parse(text);
    // JSON also allows bare numbers, strings and null, which are dropped here; null needs its own
    // test, as its type is "object" too. Arrays pass.
    return typeof stroke === 'object' && stroke ? stroke : undefined;
  } catch {
    return undefined;
  }
}

function presenterDisplayInfo(display: Display, sender: Page, shared: SharedScreenData): PresenterDisplayInfo {
  // The display's own fields are copied first and the sharing details added. The presenter cannot
  // annotate while an application's window is shared, even if the page allows it.
  return {
    ...display,
    windowId: sender.id,
    attendantId: shared.attendantId,
    attendantName: shared.attendantName,
    presenterCanAnnotate: !shared.isSharingAppScreen && shared.presenterCanAnnotate,
    isSharingAppScreen: shared.isSharingAppScreen,
    sharedAppId: shared.id,
    hideAnnotatorTooltipTimeInMs: shared.hideAnnotatorTooltipTimeInMs,
    showAnnotatorTooltip: shared.showAnnotatorTooltip,
    strokeWidth: shared.strokeWidth,
  };
}

/** The receiving end of the annotation channels, for the overlay and the border. It listens until the process ends. */
export class ScreenAnnotationBridge {
  readonly events: AnnotationEvents = new EventEmitter();

  constructor(private readonly context: MeetingContext) {}

  initialize(): void {
    const { events } = this;
    const resolve = (shared: SharedScreenData) =>
      resolveDisplay(this.context.displayService.getDisplays(), shared, this.log);

    for (const channel of passedOn)
      channels.on(channel, ({ page }, ...[payload]) => events.emit(channel, page, payload));
    channels.on(AnnotationEventNames.ScreenId, ({ page }, shared) => {
      this.log(AnnotationEventNames.ScreenId, shared);
      const display = resolve(shared);
      // Emitted even when no display was found, with undefined in its place, so that listeners can
      // tell a failed lookup from no request.
      events.emit(AnnotationEventNames.ScreenId, page, display && presenterDisplayInfo(display, page, shared));
    });
    // An attendee wrote this text, and what it parses to may be too deep to pass on.
    const takeStroke = ({ page }: MessageEvent, text: string) => {
      const stroke = parseStroke(text);
      if (stroke) events.emit(AnnotationEventNames.Map, page, stroke);
    };
    // The emitter calls its listeners synchronously, so an error thrown by one of them comes back
    // through takeStroke and is logged here.
    channels.on(
      AnnotationEventNames.Map,
      guarded(this.context.loggerService, failedToHandle(AnnotationEventNames.Map), takeStroke),
    );
    channels.on(ScreenPreviewEventNames.Preview, ({ page }, shared) => {
      this.log(ScreenPreviewEventNames.Preview, shared);
      // Unlike the screen id event, this one carries the plain display, without details of the
      // sharing.
      events.emit(ScreenPreviewEventNames.Preview, page, resolve(shared));
    });
    channels.on(AnnotationQueries.GetCanHostAnnotation, ({ page }) => {
      // The two outcomes use different channels: a refusal is sent as the Aero event, and only a
      // positive answer goes back on the channel of the question.
      if (this.lacksTranslucency()) channels.push(page, meetingClientAeroDisabledEvent, {});
      else channels.push(page, AnnotationQueries.GetCanHostAnnotation, { canHostAnnotation: true });
    });
  }

  /** As Windows 7 does with Aero switched off. */
  private lacksTranslucency(): boolean {
    if (app.platform !== 'win32') return false;
    this.log('annotation windows version:', app.systemVersion);
    // 6.1 is the version number of Windows 7. Later systems do not let composition be switched
    // off, so the shell is asked only there.
    return app.systemVersion.startsWith('6.1') && !desktop.compositionEnabled();
  }

  /**
   * An arrow function, because it is handed to resolveDisplay as a bare function and would lose
   * its instance as a method.
   */
  private readonly log = (...values: unknown[]) => this.context.loggerService.debug('[Screenshare preview]', ...values);
}
