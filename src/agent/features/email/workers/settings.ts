/*
 * Reads the client's and the agent's e-mail settings side by side and turns each answer into an
 * action for the store. Each load catches its own errors and tries again by itself, so trouble
 * with one does not cancel the other. An error is reported only once the tries have run out.
 */
import type { Action } from '@reduxjs/toolkit';
import { all, call, delay, put } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import type { AppConfig } from '../../../model';
import { appConfigActions, emailActions } from '../../../state';
import { reportEmailActionError } from './reports';

const lastRetry = 6;

function* loadSettings<Settings>(of: string, read: () => Promise<Settings>, use: (settings: Settings) => Action) {
  for (let retry = 0; ; retry++) {
    try {
      return yield* put(use(yield* call(read)));
    } catch (error) {
      // The waits grow by a factor of e: 1 s, 2.7 s, 7.4 s and so on, up to about 403 s at retry
      // 6.
      if (retry <= lastRetry) {
        yield* delay(1000 * Math.exp(retry));
        continue;
      }
      const actionName = `Get ${of.toLowerCase()} settings`;
      const description = `${actionName} failed after ${lastRetry} retries.`;
      return yield* reportEmailActionError({ entityId: `${of}Settings`, actionName, description, error });
    }
  }
}

/** E-mail stays off until the e-mail services themselves say that it is on. */
export function* loadEmailSettings({ emailEnabled }: AppConfig) {
  if (!emailEnabled) return;
  yield* all([
    loadSettings('Client', emailService.getClientEmailSettings, ({ emailQueuesEnabled }) =>
      appConfigActions.toggleEmailFeature(emailQueuesEnabled),
    ),
    loadSettings('Agent', emailService.getAgentEmailSettings, emailActions.setAgentSettings),
  ]);
}
