export { TransferRoute } from './transfer-route';
export { transferWatchers } from './watchers';
