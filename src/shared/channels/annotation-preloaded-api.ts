import type { HostPreloadedApi, Invokes, PushListener } from './preloaded-api';
import type { PushChannel } from './types';

type Listens<Channel extends PushChannel> = (callback: PushListener<Channel>) => void;

/** The commands take the `windowId` that came with "initialize-presenter". */
export interface AnnotationPreloadedApi
  extends Pick<HostPreloadedApi, 'ipcRenderer' | 'processIds' | 'machineInformation' | 'applicationInformation'> {
  processId: number;
  onInitializePresenter: Listens<'initialize-presenter'>;
  onAddAnnotator: Listens<'add-annotator'>;
  onUpdateAnnotatorColor: Listens<'update-annotator-color'>;
  onUpdateShowAnnotationTooltip: Listens<'update-show-annotation-tooltip'>;
  onClearScreen: Listens<'clear-screen'>;
  onRemoveAnnotator: Listens<'remove-annotator'>;
  onAddCcoordinate: Listens<'add-coordinate'>;
  onResetPenPosition: Listens<'reset-pen-position'>;
  sendAppShutdown(windowId: number): void;
  sendPresenterStartedAnnotating(windowId: number): void;
  sendTogglePresenter(windowId: number, presenterAnnotationEnabled: boolean): void;
  sendPresenterColorUpdated(windowId: number, updatedColor: string): void;
  setWindowToIgnoreMouseEvents: Invokes<'sa-set-ignore-mouse-event'>;
  getCurrentWindowBounds: Invokes<'sa-get-window-bounds'>;
  getCursorScreenPoint: Invokes<'sa-get-cursor-screen-point'>;
}
