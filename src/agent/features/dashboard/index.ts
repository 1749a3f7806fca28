export { dashboardHubEvents } from './hub-events';
export { MonitoringDashboard } from './monitoring-dashboard';
export { dashboardWatchers } from './watchers';
