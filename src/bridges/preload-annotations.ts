import type { AnnotationPreloadedApi } from '#shared/channels/annotation-preloaded-api';
import { AnnotationWindowCommands, AnnotationWindowQueries, AnnotatorEventNames } from '#shared/channels/annotations';
import { bridge } from '#shell/bridge';
import { channels } from './common/channels';
import { getApplicationInformation, getMachineInformation, getProcessIds } from './common/information';
import { ipcRenderer } from './common/ipc-renderer';
import { listener, query, question } from './common/members';

bridge.publish('preloadedApi', {
  ipcRenderer,
  get processIds() {
    return getProcessIds();
  },
  processId: getProcessIds().current,
  get machineInformation() {
    return getMachineInformation();
  },
  get applicationInformation() {
    return getApplicationInformation();
  },
  onInitializePresenter: listener(AnnotatorEventNames.InitPresenter),
  onAddAnnotator: listener(AnnotatorEventNames.AddAnnotatorEvent),
  onUpdateAnnotatorColor: listener(AnnotatorEventNames.UpdateAnnotatorColorEvent),
  onUpdateShowAnnotationTooltip: listener(AnnotatorEventNames.UpdateShowAnnotationTooltipEvent),
  onClearScreen: listener(AnnotatorEventNames.ClearScreenEvent),
  onRemoveAnnotator: listener(AnnotatorEventNames.RemoveAnnotatorEvent),
  onAddCcoordinate: listener(AnnotatorEventNames.AddCoordinateEvent),
  onResetPenPosition: listener(AnnotatorEventNames.ResetPenPositionEvent),
  sendAppShutdown: (windowId) => channels.send(AnnotationWindowCommands.AppShutdown, { windowId }),
  sendPresenterStartedAnnotating: (windowId) =>
    channels.send(AnnotationWindowCommands.SendPresenterStartedAnnotating, { windowId }),
  sendTogglePresenter: (windowId, presenterAnnotationEnabled) =>
    channels.send(AnnotationWindowCommands.TogglePresenter, { windowId, presenterAnnotationEnabled }),
  sendPresenterColorUpdated: (windowId, updatedColor) =>
    channels.send(AnnotationWindowCommands.UpdatePresenterColor, { windowId, updatedColor }),
  setWindowToIgnoreMouseEvents: query(AnnotationWindowCommands.SetIgnoreMouseEvents),
  getCurrentWindowBounds: question(AnnotationWindowQueries.GetWindowBounds),
  getCursorScreenPoint: question(AnnotationWindowQueries.GetCursorScreenPoint),
} satisfies AnnotationPreloadedApi);
