/*
 * Holds which data types a widget type can display and answers by lookup, for one pair or for a
 * list of definitions.
 */
import { MetricDataType, type WidgetDefinition, WidgetType } from '#shared/contact-center/dashboard';

const WIDGET_DATA_TYPES = new Map<string, string[]>([
  [WidgetType.GAUGE, [MetricDataType.INTEGER, MetricDataType.FLOAT]],
  [WidgetType.NUMERIC, [MetricDataType.INTEGER, MetricDataType.FLOAT]],
  [WidgetType.DURATION, [MetricDataType.TIMESTAMP]],
]);

export function canShow(widgetType: string, dataType: string): boolean {
  // For a widget type without an entry the lookup gives undefined, which becomes false.
  return WIDGET_DATA_TYPES.get(widgetType)?.includes(dataType) ?? false;
}

export function compatibleWidgetTypes(dataType: string, definitions: WidgetDefinition[]): WidgetDefinition[] {
  return definitions.filter(({ type }) => canShow(type, dataType));
}
