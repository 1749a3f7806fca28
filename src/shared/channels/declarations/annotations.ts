/*
 * Declares the channels between the meeting page, the annotation window and the main process for
 * drawing on a shared screen. What a page sends goes through `message` or `request` with a valibot
 * schema, while a `push` from the main process carries a type and no check. Small schemas and push
 * declarations are built first and then reused under several channel names in
 * `annotationChannels`. Values that the page and the drawing library settle between themselves are
 * let through unread.
 */
import * as v from 'valibot';
import * as names from '../annotations';
import type { Area, DisplayRecord } from './geometry';
import { message, push, request } from './kinds';
import { count, name, record, text } from './values';

const { AnnotationEventNames, AnnotationWindowCommands, AnnotationWindowQueries, AnnotatorEventNames } = names;

/**
 * Kept as bare entries and not as a schema, so that both `sharedScreenData` and the preview
 * message can build their own record from it. `displayId` may be missing, null, a number or a
 * name, so a reader has to cope with these forms before it compares the id with a display's.
 */
const sharedScreen = {
  displayId: v.nullish(v.union([v.number(), name])),
  /** The capture source's. */
  id: v.optional(v.unknown()),
};
/**
 * Every field may be left out, so a reader must have an answer for undefined in each of them.
 */
const sharedScreenData = record({
  ...sharedScreen,
  attendantId: v.optional(v.unknown()),
  attendantName: v.optional(name),
  presenterCanAnnotate: v.optional(v.boolean()),
  isSharingAppScreen: v.optional(v.boolean()),
  hideAnnotatorTooltipTimeInMs: v.optional(v.number()),
  showAnnotatorTooltip: v.optional(v.boolean()),
  strokeWidth: v.optional(v.number()),
});

export type SharedScreenData = v.InferInput<typeof sharedScreenData>;

/**
 * `displayId` and `id` are left out because `DisplayRecord` brings its own `id`, a required
 * string, which would clash with the optional unknown one of the shared screen.
 */
export interface PresenterDisplayInfo extends DisplayRecord, Omit<SharedScreenData, 'displayId' | 'id'> {
  /** Of the meeting's page, not of its native window. */
  windowId: number;
  /**
   * The key is required although its value is unknown, so the sender must set it even when there
   * is nothing to give.
   */
  sharedAppId: unknown;
}

/** The meeting page and the drawing library agree on these between themselves. */
const passedOn = message(v.optional(v.unknown()));
/**
 * One declaration serves several channels, which works because it holds a type and no state. The
 * value is unknown, so the receiving side must narrow it itself.
 */
const forLibrary = push<[value: unknown]>();
/**
 * Optional, so a command without a window id passes the check and its handler must deal with
 * undefined.
 */
const windowId = v.optional(count);

/**
 * Where a channel runs both ways, the results of `message` and `push` are spread into one entry;
 * their keys differ, so neither overwrites the other. `SetIgnoreMouseEvents` takes `[true]` as
 * well as `[true, { forward: true }]`, as its second argument is optional.
 */
export const annotationChannels = {
  [AnnotationEventNames.ScreenId]: message(sharedScreenData),
  [AnnotationEventNames.Connect]: passedOn,
  [AnnotationEventNames.Disconnect]: passedOn,
  [AnnotationEventNames.Map]: message(text(1024 * 1024)),
  [AnnotationEventNames.ColorUpdated]: passedOn,
  [AnnotationEventNames.ShowAnnotationTooltipUpdated]: passedOn,
  [AnnotationEventNames.RemoveAnnotator]: passedOn,
  [AnnotationEventNames.ClearScreen]: message(),
  [AnnotationEventNames.StopWindow]: message(),
  [names.AnnotationQueries.GetCanHostAnnotation]: { ...message(), ...push<[{ canHostAnnotation: boolean }]>() },
  [names.ScreenPreviewEventNames.Preview]: message(record(sharedScreen)),
  [names.ScreenPreviewEventNames.Create]: message(),
  [names.ScreenPreviewEventNames.Clear]: message(),
  [names.ScreenPreviewEventNames.Destroy]: message(),

  [names.meetingClientAnnotationWindowCreatedEvent]: push<[]>(),
  [names.meetingClientWindowDisplayChanged]: push<[]>(),
  [names.meetingClientTogglePresenterAnnotationEvent]: push<[enabled: boolean]>(),
  [names.meetingClientPresenterAnnotationColorUpdatedEvent]: push<[]>(),
  [names.meetingClientAeroDisabledEvent]: push<[object]>(),

  [AnnotationWindowCommands.AppShutdown]: message(record({ windowId })),
  [AnnotationWindowCommands.SendPresenterStartedAnnotating]: { ...message(record({ windowId })), ...push<[]>() },
  [AnnotationWindowCommands.TogglePresenter]: message(record({ windowId, presenterAnnotationEnabled: v.boolean() })),
  [AnnotationWindowCommands.UpdatePresenterColor]: message(record({ windowId, updatedColor: name })),
  [AnnotationWindowCommands.SetIgnoreMouseEvents]: request(
    v.boolean(),
    v.optional(record({ forward: v.optional(v.boolean()) })),
  ).replies<void>(),
  [AnnotationWindowQueries.GetWindowBounds]: request().replies<Area>(),
  [AnnotationWindowQueries.GetCursorScreenPoint]: request().replies<{ x: number; y: number }>(),

  [AnnotatorEventNames.InitPresenter]: push<[PresenterDisplayInfo]>(),
  [AnnotatorEventNames.AddAnnotatorEvent]: forLibrary,
  [AnnotatorEventNames.AddCoordinateEvent]: forLibrary,
  [AnnotatorEventNames.UpdateAnnotatorColorEvent]: forLibrary,
  [AnnotatorEventNames.UpdateShowAnnotationTooltipEvent]: forLibrary,
  [AnnotatorEventNames.RemoveAnnotatorEvent]: forLibrary,
  [AnnotatorEventNames.ClearScreenEvent]: push<[]>(),
  [AnnotatorEventNames.ResetPenPositionEvent]: push<[DisplayRecord]>(),
};
