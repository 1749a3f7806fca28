export { OutboundCallTabPanel } from './outbound-call-tab-panel';
export { dialOutWatchers } from './watchers';
