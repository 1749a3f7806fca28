export { AgentStatusSwitcher } from './agent-status-switcher';
export { statusHubEvents } from './hub-events';
export { InteractionStatusSwitcher } from './interaction-status-switcher';
export { OverTimeMessage } from './over-time-message';
export { QuickStatusSwitchButton } from './quick-status-button';
export { ReleaseButton } from './release-button';
export { statusWatchers } from './watchers';
