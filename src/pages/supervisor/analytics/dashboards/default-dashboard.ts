/*
 * Builds the dashboard that is created when the user has none, by turning a table of rows into
 * widgets laid out on a grid. The widgets carry no id; ids are filled in later on a copy.
 */
import { MetricPeriod, WidgetType } from '#shared/contact-center/dashboard';
import type { Dashboard } from './dashboard';

/**
 * Widgets fill the grid row by row. Index 5 gives x = 5 % 4 = 1 and y = floor(5 / 4) = 1, the
 * second cell of the second row.
 */
const columns = 4;

const widgets = [
  ['Service Level', WidgetType.GAUGE, 'serviceLevel', MetricPeriod.TODAY],
  ['Abandon Rate', WidgetType.GAUGE, 'abandonRate', MetricPeriod.TODAY],
  ['Abandoned Calls', WidgetType.NUMERIC, 'abandonCalls', MetricPeriod.TODAY],
  ['Avg. Handle Time', WidgetType.DURATION, 'avgHandleTime', MetricPeriod.TODAY],
  ['Avg. Talk Time', WidgetType.DURATION, 'avgTalkTime', MetricPeriod.TODAY],
  ['Avg. Wait Time', WidgetType.DURATION, 'avgWaitTime', MetricPeriod.TODAY],
  ['Answered Calls', WidgetType.NUMERIC, 'answeredCalls', MetricPeriod.TODAY],
  ['Agents Logged In', WidgetType.NUMERIC, 'agentsLoggedIn', MetricPeriod.LIVE],
] as const;

/** For a user who has none. */
export const DEFAULT_DASHBOARD: Dashboard = {
  id: 'default-dashboard',
  metadata: { title: 'Default dashboard' },
  payload: {
    schemaVersion: 1,
    data: {
      widgets: widgets.map(([title, type, dataSource, period], index) => ({
        title,
        version: 1,
        type,
        gridPos: { x: index % columns, y: Math.floor(index / columns), w: 1, h: 1 },
        metric: { dataSource: { type: dataSource, version: 1 }, filters: [], period: { period } },
      })),
    },
  },
};
