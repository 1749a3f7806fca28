export { NewEmailButton } from './drafts/new-email-button';
export { GoToSendToQueueButton } from './finishing/action-panel';
export { SuspendEmailDialog } from './finishing/suspend-dialog';
export { EmailActionPanelHost } from './frame/action-panel-host';
export { UnsavedProgressModal } from './frame/unsaved-progress';
export * from './routes';
export { SuspendedEmailList } from './suspended/suspended-email-list';
export { emailWatchers } from './watchers';
export { emailHubEvents } from './workers/assignment';
