export { chatHubEvents } from './hub-events';
export { chatWatchers } from './watchers';
