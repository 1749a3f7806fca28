import type { DashboardWidget } from '#shared/contact-center/dashboard';

export interface ThresholdRule {
  operation: 'lte' | 'gte' | 'between';
  value?: number;
  startValue?: number;
  endValue?: number;
}

export interface WidgetThresholds {
  criticalThreshold?: ThresholdRule;
  warningThreshold?: ThresholdRule;
}

export interface LiveWidget extends DashboardWidget {
  /** A text for a duration; null before the first value. */
  value: number | string | null;
  thresholds?: WidgetThresholds;
}

/** Of the whole tile, in pixels. Both are 0 until it is measured. */
export interface WidgetDimensions {
  width: number;
  height: number;
}
