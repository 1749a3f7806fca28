/*
 * Wraps the call details and classification panels in ConferenceFailureHandler, so that both
 * routes render inside the same handler for conference failures.
 */
import { ConferenceFailureHandler } from '../../conference';
import { CallClassificationTabPanel } from './classification-panel';
import { CallDetailsTabPanel } from './details-panel';

export const CallDetailsRoute = () => (
  <ConferenceFailureHandler>
    <CallDetailsTabPanel />
  </ConferenceFailureHandler>
);

export const CallClassificationRoute = () => (
  <ConferenceFailureHandler>
    <CallClassificationTabPanel />
  </ConferenceFailureHandler>
);
