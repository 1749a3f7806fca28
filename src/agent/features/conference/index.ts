export { ConferenceAttendeesRoute } from './attendees-panel';
export { ConferenceFailureHandler } from './conference-failure-handler';
export { ConferenceTabPanel } from './conference-tab-panel';
export { conferenceWatchers } from './watchers';
