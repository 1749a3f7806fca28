export { MonitoringDashboard } from './monitoring-dashboard';
