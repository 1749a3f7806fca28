/*
 * Gives the transfer workers one shared logger, under 'Call Transfer'.
 */
import { logUnder } from '../../model';

export const transferLog = logUnder('Call Transfer');
