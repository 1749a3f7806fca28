import { logUnder } from '../calls';

export const transferLog = logUnder('Call Transfer');
