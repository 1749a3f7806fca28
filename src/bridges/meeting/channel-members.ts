import * as annotations from '#shared/channels/annotations';
import * as meetings from '#shared/channels/meetings';
import type { PushListener } from '#shared/channels/preloaded-api';
import type { PushChannel } from '#shared/channels/types';
import { channels } from '../common/channels';
import { command, listener, query } from '../common/members';

const { AnnotationEventNames, AnnotationQueries, ScreenPreviewEventNames } = annotations;

/** The callback gets the next message on the reply channel, whichever call that answers. */
const question =
  <Channel extends PushChannel>(ask: () => void, replyChannel: Channel) =>
  (callback: PushListener<Channel>) => {
    channels.once(replyChannel, callback);
    ask();
  };

export const meetingChannelMembers = {
  sendInitTouchbar: query(meetings.TouchBarCommands.Init),
  sendUpdateTouchbar: query(meetings.TouchBarCommands.Update),
  onVideoroomButtonClick: listener(meetings.TouchBarEvents.ButtonClick),

  getSystemInfo: question(command(meetings.meetingClientRequestSystemInfo), meetings.meetingClientResponseSystemInfo),
  getSupportedFeatures: question(
    command(meetings.meetingClientRequestSupportedFeatures),
    meetings.meetingClientResponseSupportedFeatures,
  ),
  getAppInsighsContext: question(
    command(meetings.meetingClientRequestAppInsightsContext),
    meetings.meetingClientResponseAppInsightsContext,
  ),
  getIsVirtualizationEnvironment: question(
    command(meetings.meetingClientRequestVirtualizationStatus),
    meetings.meetingClientResponseVirtualizationStatus,
  ),
  onCpuMetricsReceive: listener(meetings.meetingClientResponseCpuUsageThresholdExceeded),
  onProcessMetricsReceive: listener(meetings.meetingClientProcessMetrics),

  onEndMeeting: listener(meetings.meetingClientEndMeeting),
  sendEndMeeting: command(meetings.meetingClientHostMeetingEnding),
  sendAuthorizationRequest: command(meetings.meetingClientAuthorizationRequest),
  sendEnableCompactMode: (enabled: boolean) =>
    channels.send(meetings.CompactModeCommands.EnableCompactMode, { enabled }),
  sendMinimizeCompactWindow: command(meetings.CompactModeCommands.MinimizeCompactMode),

  getCanHostAnnotate: question(command(AnnotationQueries.GetCanHostAnnotation), AnnotationQueries.GetCanHostAnnotation),
  getDisplayIdSupport: (callback: (event: undefined, support: { supportsDisplayId: boolean }) => void) =>
    callback(undefined, { supportsDisplayId: false }),
  onWindows7AeroDisabled: listener(annotations.meetingClientAeroDisabledEvent),
  onPresenterToggleAnnotation: listener(annotations.meetingClientTogglePresenterAnnotationEvent),
  onPresenterToggleColor: listener(annotations.meetingClientPresenterAnnotationColorUpdatedEvent),
  onPresenterStartedAnnotating: listener(annotations.meetingClientPresenterStartedAnnotatingEvent),
  onWindowDisplayChanged: listener(annotations.meetingClientWindowDisplayChanged),
  onAnnotationWindowCreated: listener(annotations.meetingClientAnnotationWindowCreatedEvent),

  sendScreenPreviewCreate: command(ScreenPreviewEventNames.Create),
  sendScreenPreview: command(ScreenPreviewEventNames.Preview),
  sendScreenPreviewClear: command(ScreenPreviewEventNames.Clear),
  sendScreenPreviewDestroy: command(ScreenPreviewEventNames.Destroy),

  sendSharedScreenId: command(AnnotationEventNames.ScreenId),
  sendClearAnnotationScreen: command(AnnotationEventNames.ClearScreen),
  sendRemoveAnnotator: command(AnnotationEventNames.RemoveAnnotator),
  sendAnnotatorConnect: command(AnnotationEventNames.Connect),
  sendAnnotatorDisconnect: command(AnnotationEventNames.Disconnect),
  sendAnnotatorColorUpdated: command(AnnotationEventNames.ColorUpdated),
  sendShowAnnotationTooltipUpdated: command(AnnotationEventNames.ShowAnnotationTooltipUpdated),
  sendAnnotatorMapEvent: command(AnnotationEventNames.Map),
  sendAnnotatorStopWindow: command(AnnotationEventNames.StopWindow),
};
