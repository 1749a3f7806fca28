/*
 * Decides which threshold rules a widget gets and which colour its value takes under them. The
 * colour functions read the rules from the widget itself, so whoever builds a LiveWidget has to
 * put them there. Critical is tested before warning, and the tables rely on that where their
 * ranges overlap.
 */
import { type DashboardWidget, WidgetType } from '#shared/contact-center/dashboard';
import type { LiveWidget, ThresholdRule, WidgetThresholds } from './live-widget';

/**
 * Both rules include 50, which comes out critical because that rule is tested first. 75 is still a
 * warning, and 76 gets the default colour.
 */
const DEFAULT_WIDGET_THRESHOLDS: WidgetThresholds = {
  criticalThreshold: { operation: 'lte', value: 50 },
  warningThreshold: { operation: 'between', startValue: 50, endValue: 75 },
};

/**
 * An empty rule set is never met, so numbers and durations keep the default colour. A type that is
 * not listed gives undefined, with the same effect.
 */
const WIDGET_THRESHOLDS = new Map<string, WidgetThresholds>([
  [WidgetType.GAUGE, DEFAULT_WIDGET_THRESHOLDS],
  [WidgetType.NUMERIC, {}],
  [WidgetType.DURATION, {}],
]);

/** Of all percentages, this alone is good when it is low. */
const ABANDON_RATE_THRESHOLDS: WidgetThresholds = {
  criticalThreshold: { operation: 'gte', value: 50 },
  warningThreshold: { operation: 'gte', value: 25 },
};

export function thresholdsOf({ type, metric }: DashboardWidget): WidgetThresholds | undefined {
  // Other kinds that show the same source keep the rules of their type. In a gauge, 30 is a
  // warning, while 60 meets both rules and comes out critical.
  const isAbandonRate = type === WidgetType.GAUGE && metric.dataSource.type === 'abandonRate';
  return isAbandonRate ? ABANDON_RATE_THRESHOLDS : WIDGET_THRESHOLDS.get(type);
}

type ThresholdColors = Record<'critical' | 'warning' | 'default', string>;

export const BANNER_THRESHOLD_COLORS: ThresholdColors = { critical: '#FF6362', warning: '#FFB54F', default: '#FFFFFF' };
/**
 * A gauge shares the critical and warning colours of the banner but has a default of its own.
 */
const CHART_THRESHOLD_COLORS = new Map<string, ThresholdColors>([
  [WidgetType.GAUGE, { ...BANNER_THRESHOLD_COLORS, default: '#83C708' }],
]);

/** A missing bound is never met. */
function isThresholdMet(value: number, rule?: ThresholdRule): boolean {
  if (!rule) return false;
  // NaN stands in for a missing bound because comparisons with it are false. A zero would turn an
  // incomplete rule into a real limit.
  const { operation, value: bound = Number.NaN, startValue = Number.NaN, endValue = Number.NaN } = rule;
  return { lte: value <= bound, gte: value >= bound, between: startValue <= value && value <= endValue }[operation];
}

function getThresholdColor({ value, thresholds }: LiveWidget, colors: ThresholdColors): string {
  // Has to come first: Number(null) is 0, which would meet "lte 50" and colour a gauge critical
  // before its first value.
  if (value === null) return colors.default;
  // A duration text such as "0:05:00" becomes NaN here and meets no rule.
  if (isThresholdMet(Number(value), thresholds?.criticalThreshold)) return colors.critical;
  return isThresholdMet(Number(value), thresholds?.warningThreshold) ? colors.warning : colors.default;
}

export function getBannerThresholdColor(widget: LiveWidget): string {
  return getThresholdColor(widget, BANNER_THRESHOLD_COLORS);
}

export function getChartThresholdColor(widget: LiveWidget): string {
  return getThresholdColor(widget, CHART_THRESHOLD_COLORS.get(widget.type) ?? BANNER_THRESHOLD_COLORS);
}
