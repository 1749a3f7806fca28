// From a meeting page
export const AnnotationEventNames = {
  Connect: 'sa-connect',
  Disconnect: 'sa-disconnect',
  Map: 'sa-map-event',
  ColorUpdated: 'sa-color-updated',
  ShowAnnotationTooltipUpdated: 'sa-show-annotation-tooltip-updated',
  RemoveAnnotator: 'sa-remove-annotator',
  ClearScreen: 'sa-clear-screen',
  ScreenId: 'sa-screen-id',
  StopWindow: 'sa-stop-window',
} as const;
export const AnnotationQueries = { GetCanHostAnnotation: 'sa-can-host-annotation' } as const;
export const ScreenPreviewEventNames = {
  Preview: 'sa-screen-preview',
  Create: 'sa-screen-preview-create',
  Clear: 'sa-screen-preview-clear',
  Destroy: 'sa-screen-preview-destroy',
} as const;

// To a meeting page
export const meetingClientAnnotationWindowCreatedEvent = 'sa-window-created';
export const meetingClientWindowDisplayChanged = 'sa-window-display-changed';
export const meetingClientTogglePresenterAnnotationEvent = 'sa-presenter-toggle-annotation';
export const meetingClientPresenterAnnotationColorUpdatedEvent = 'sa-presenter-toggle-color';
export const meetingClientPresenterStartedAnnotatingEvent = 'sa-presenter-started-annotating';
export const meetingClientAeroDisabledEvent = 'sa-win7-aero-disabled';

// From the overlay's page
export const AnnotationWindowCommands = {
  AppShutdown: 'sa-app-shutdown',
  SendPresenterStartedAnnotating: meetingClientPresenterStartedAnnotatingEvent,
  TogglePresenter: 'sa-toggle-presenter',
  UpdatePresenterColor: 'sa-presenter-color-updated',
  SetIgnoreMouseEvents: 'sa-set-ignore-mouse-event',
} as const;
export const AnnotationWindowQueries = {
  GetWindowBounds: 'sa-get-window-bounds',
  GetCursorScreenPoint: 'sa-get-cursor-screen-point',
} as const;

// To the overlay's page
export const AnnotatorEventNames = {
  AddAnnotatorEvent: 'add-annotator',
  AddCoordinateEvent: 'add-coordinate',
  UpdateAnnotatorColorEvent: 'update-annotator-color',
  UpdateShowAnnotationTooltipEvent: 'update-show-annotation-tooltip',
  RemoveAnnotatorEvent: 'remove-annotator',
  ClearScreenEvent: 'clear-screen',
  ResetPenPositionEvent: 'reset-pen-position',
  InitPresenter: 'initialize-presenter',
} as const;
