export { TransferRoute } from './transfer-route';
