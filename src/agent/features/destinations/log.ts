/*
 * Creates the one logger that the destination sagas share.
 */
import { logUnder } from '../../model';

export const destinationsLog = logUnder('Destinations');
