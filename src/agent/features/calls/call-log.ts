/*
 * Creates the log that call code shares, under one heading.
 */
import { logUnder } from '../../model';

export const callLog = logUnder('Call Management');
