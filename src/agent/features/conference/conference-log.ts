import { logUnder } from '../calls';

export const conferenceLog = logUnder('Call Conference');
