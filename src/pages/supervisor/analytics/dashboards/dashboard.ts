/*
 * Converts dashboards between their stored form, where the data is JSON text, and the form used in
 * memory, where it is an object or null. It also gives access to a dashboard's widgets and
 * supplies their missing ids.
 */
import { parse } from 'valibot';
import {
  type DashboardWidget,
  dashboardData,
  type StoredDashboard,
  type StoredPayload,
} from '#shared/contact-center/dashboard';
import { newGuid } from '#shared/values/new-guid';

export interface DashboardPayload {
  schemaVersion: number | string;
  /** Null when what is stored can't be read. */
  data: { widgets: DashboardWidget[] } | null;
}

export interface Dashboard {
  id: string;
  metadata?: { title: string };
  payload: DashboardPayload;
}

/**
 * Text that is not JSON and JSON that does not fit the schema both end as null, so one bad
 * dashboard does not make the whole list fail.
 */
function readData(text: string): DashboardPayload['data'] {
  try {
    return parse(dashboardData, JSON.parse(text));
  } catch {
    return null;
  }
}

export function fromStored(stored: StoredDashboard): Dashboard {
  return { ...stored, payload: { ...stored.payload, data: readData(stored.payload.data) } };
}

export function toStored({ schemaVersion, data }: DashboardPayload): StoredPayload {
  return { schemaVersion: String(schemaVersion), data: JSON.stringify(data) };
}

export const widgetsOf = ({ payload }: Dashboard): DashboardWidget[] => payload.data?.widgets ?? [];

/** Fills in missing ids, in place. They reach the service with the next save. */
export function updateDashboardWidgetIds(dashboard: Dashboard): Dashboard {
  // Ids that exist are kept, so repeated calls on the same object change nothing further.
  for (const widget of widgetsOf(dashboard)) widget.id ||= newGuid();
  return dashboard;
}
