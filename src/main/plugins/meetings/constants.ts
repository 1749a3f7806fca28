export const WindowLabels = {
  ScreenAnnotation: '[ScreenAnnotationWindow]',
  Meeting: '[MeetingWindow]',
  MeetingDashboard: '[MeetingDashboardWindow]',
  ScreenSharePreview: '[ScreenSharePreviewWindow]',
} as const;

export const minMeetingWindowSize = { width: 770, height: 720 };
export const defaultMeetingWindowSize = { width: 1100, height: 720 };
export const compactModeSize = { width: 336, height: 189 };
/** From the tile to its display's top and right edges. */
export const offsetPx = 50;
