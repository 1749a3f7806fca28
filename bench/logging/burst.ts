/*
 * Measures how much writing the log file delays a page's next answer, by letting one running
 * fixture application perform the same burst with the file and without it in turn.
 */
import { type Figure, sideBySide } from '../figure';
import { startProgram } from '../shell/fixture-application';
import type { Destination } from './fixture';

export const logBurst: Figure = {
  name: "A page's answer after a burst of 10,000 log entries",
  against: 'without the log file',
  unit: 'ms',
  limit: 1.5,
  async measure({ env, afterwards }) {
    const application = await startProgram<Destination>('logging.js', env);
    afterwards(application.end);
    return sideBySide(7, { ours: () => application.perform('file'), reference: () => application.perform('nowhere') });
  },
};
