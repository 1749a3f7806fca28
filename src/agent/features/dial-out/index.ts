export { OutboundCallTabPanel } from './outbound-call-tab-panel';
