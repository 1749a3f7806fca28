export { ChatDetailsPanel } from './details/details-panel';
export { chatHubEvents } from './hub-events';
export { ChatList } from './list/chat-list';
export { ChatContentTab } from './screen/chat-content-tab';
export { ChatMainView } from './screen/chat-main-view';
export { ChatNavigation } from './screen/chat-navigation';
export { ChatViewTabPanel } from './screen/chat-view-tab-panel';
export { chatWatchers } from './watchers';
