import * as annotations from '#shared/channels/annotations';
import * as meetings from '#shared/channels/meetings';
import type { PushListener } from '#shared/channels/preloaded-api';
import type { PushChannel } from '#shared/channels/types';
import { channels } from '../common/channels';
import { command, listener, query, signal } from '../common/members';

const { AnnotationEventNames, AnnotationQueries, ScreenPreviewEventNames } = annotations;

/** The callback gets the next message on the reply channel, whichever call that answers. */
const answered =
  <Channel extends PushChannel>(ask: () => void, replyChannel: Channel) =>
  (callback: PushListener<Channel>) => {
    channels.once(replyChannel, callback);
    ask();
  };

export const meetingChannelMembers = {
  sendInitTouchbar: query(meetings.TouchBarCommands.Init),
  sendUpdateTouchbar: query(meetings.TouchBarCommands.Update),
  onVideoroomButtonClick: listener(meetings.TouchBarEvents.ButtonClick),

  getSystemInfo: answered(signal(meetings.meetingClientRequestSystemInfo), meetings.meetingClientResponseSystemInfo),
  getSupportedFeatures: answered(
    signal(meetings.meetingClientRequestSupportedFeatures),
    meetings.meetingClientResponseSupportedFeatures,
  ),
  getAppInsighsContext: answered(
    signal(meetings.meetingClientRequestAppInsightsContext),
    meetings.meetingClientResponseAppInsightsContext,
  ),
  getIsVirtualizationEnvironment: answered(
    signal(meetings.meetingClientRequestVirtualizationStatus),
    meetings.meetingClientResponseVirtualizationStatus,
  ),
  onCpuMetricsReceive: listener(meetings.meetingClientResponseCpuUsageThresholdExceeded),
  onProcessMetricsReceive: listener(meetings.meetingClientProcessMetrics),

  onEndMeeting: listener(meetings.meetingClientEndMeeting),
  sendEndMeeting: signal(meetings.meetingClientHostMeetingEnding),
  sendAuthorizationRequest: signal(meetings.meetingClientAuthorizationRequest),
  sendEnableCompactMode: (enabled: boolean) =>
    channels.send(meetings.CompactModeCommands.EnableCompactMode, { enabled }),
  sendMinimizeCompactWindow: signal(meetings.CompactModeCommands.MinimizeCompactMode),

  getCanHostAnnotate: answered(signal(AnnotationQueries.GetCanHostAnnotation), AnnotationQueries.GetCanHostAnnotation),
  getDisplayIdSupport: (callback: (event: undefined, support: { supportsDisplayId: boolean }) => void) =>
    callback(undefined, { supportsDisplayId: false }),
  onWindows7AeroDisabled: listener(annotations.meetingClientAeroDisabledEvent),
  onPresenterToggleAnnotation: listener(annotations.meetingClientTogglePresenterAnnotationEvent),
  onPresenterToggleColor: listener(annotations.meetingClientPresenterAnnotationColorUpdatedEvent),
  onPresenterStartedAnnotating: listener(annotations.meetingClientPresenterStartedAnnotatingEvent),
  onWindowDisplayChanged: listener(annotations.meetingClientWindowDisplayChanged),
  onAnnotationWindowCreated: listener(annotations.meetingClientAnnotationWindowCreatedEvent),

  sendScreenPreviewCreate: signal(ScreenPreviewEventNames.Create),
  sendScreenPreview: command(ScreenPreviewEventNames.Preview),
  sendScreenPreviewClear: signal(ScreenPreviewEventNames.Clear),
  sendScreenPreviewDestroy: signal(ScreenPreviewEventNames.Destroy),

  sendSharedScreenId: command(AnnotationEventNames.ScreenId),
  sendClearAnnotationScreen: signal(AnnotationEventNames.ClearScreen),
  sendRemoveAnnotator: command(AnnotationEventNames.RemoveAnnotator),
  sendAnnotatorConnect: command(AnnotationEventNames.Connect),
  sendAnnotatorDisconnect: command(AnnotationEventNames.Disconnect),
  sendAnnotatorColorUpdated: command(AnnotationEventNames.ColorUpdated),
  sendShowAnnotationTooltipUpdated: command(AnnotationEventNames.ShowAnnotationTooltipUpdated),
  sendAnnotatorMapEvent: command(AnnotationEventNames.Map),
  sendAnnotatorStopWindow: signal(AnnotationEventNames.StopWindow),
};
