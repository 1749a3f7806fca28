export { emailWatchers } from './watchers';
export { emailHubEvents } from './workers/assignment';
