/*
 * Gives the conference sagas a logger under one common heading.
 */
import { logUnder } from '../../model';

export const conferenceLog = logUnder('Call Conference');
