/*
 * Builds the meeting services around one shared context and starts and ends them together. The
 * annotation bridge turns into the event source of overlay and border, and the window service
 * receives the overlay. Starting and ending follow two separate orders, and the services to be
 * ended stay in a module variable between the two calls.
 */
import type { MainProcessPlugin } from '../plugin-parameters';
import { PresenterAnnotationNotificationService } from './annotation/presenter-annotation-notification-service';
import { ScreenAnnotationBridge } from './annotation/screen-annotation-bridge';
import { ScreenAnnotationService } from './annotation/screen-annotation-service';
import { ScreenSharePreviewService } from './annotation/screen-share-preview-service';
import { answerBridgeQueries, answerPrivacyPaneRequests } from './bridge-queries';
import { MeetingDashboardWindowService } from './history/meeting-dashboard-window-service';
import { MeetingCompactModeService } from './meeting-compact-mode-service';
import { MeetingConfigurationService } from './meeting-configuration-service';
import type { MeetingContext } from './meeting-context';
import { MeetingNotificationService } from './meeting-notification-service';
import { MeetingProtocolService } from './meeting-protocol-service';
import { MeetingWindowService } from './meeting-window-service';
import { MeetingWindowStateService } from './meeting-window-state-service';

/** In the order in which they end. */
let running: { dispose(): unknown }[] = [];

export const meetingPlugin: MainProcessPlugin = {
  initialize(parameters) {
    const { configurationService, mainWindowService, loggerService } = parameters;
    // Built first, as the constructors below take it. Every service gets this same object, so a
    // meeting recorded by one is visible to the others.
    const context: MeetingContext = {
      ...parameters,
      configuration: new MeetingConfigurationService(configurationService),
      meetings: new MeetingWindowStateService(),
      hostQueue: new MeetingNotificationService(mainWindowService, loggerService),
    };
    const annotationBridge = new ScreenAnnotationBridge(context);
    const presenterRelay = new PresenterAnnotationNotificationService(context);
    const overlay = new ScreenAnnotationService(context, annotationBridge.events);
    const border = new ScreenSharePreviewService(context, annotationBridge.events);
    const compactMode = new MeetingCompactModeService(context);
    const windows = new MeetingWindowService(context, overlay);
    const links = new MeetingProtocolService(context);
    const history = new MeetingDashboardWindowService(context);

    // The host queue and the annotation bridge are started but not listed here, so dispose does
    // not call them.
    running = [history, windows, links, presenterRelay, overlay, border, compactMode];
    // The queue comes first and the links last: one that started the application is handed over at once.
    const startOrder = [
      context.hostQueue,
      annotationBridge,
      presenterRelay,
      overlay,
      border,
      compactMode,
      history,
      windows,
      links,
    ];
    for (const service of startOrder) service.initialize();
    answerBridgeQueries(context);
    answerPrivacyPaneRequests(context);
  },

  async dispose() {
    // splice(0) empties the list while reading it, so a second dispose finds nothing to end. The
    // dispose calls start in list order without waiting for each other, and the result settles
    // once all are done or one rejects.
    await Promise.all(running.splice(0).map((service) => service.dispose()));
  },
};
