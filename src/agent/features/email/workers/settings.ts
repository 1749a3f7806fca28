import { all, call, delay, put } from 'typed-redux-saga';
import { emailService } from '../../../backend';
import { type AppConfig, defaultAgentEmailSettings, defaultClientEmailSettings } from '../../../model';
import { appConfigActions, emailActions } from '../../../state';
import { reportEmailActionError } from './reports';

const lastRetry = 6;

function* retryClientEmailSettings() {
  for (let retry = 0; retry <= lastRetry; retry++) {
    yield* delay(1000 * Math.exp(retry));
    try {
      const { emailQueuesEnabled } = yield* call(emailService.getClientEmailSettings);
      yield* put(appConfigActions.toggleEmailFeature(emailQueuesEnabled));
      return;
    } catch (error) {
      if (retry < lastRetry) continue;
      const description = `Get client settings failed after ${retry} retries.`;
      yield* reportEmailActionError({
        entityId: 'ClientSettings',
        actionName: 'Get client settings',
        description,
        error,
      });
    }
  }
}

/** E-mail stays off until the e-mail services themselves say that it is on. */
export function* loadEmailSettings({ emailEnabled }: AppConfig) {
  if (!emailEnabled) return;
  const { client, agent } = yield* all({
    client: call(() => emailService.getClientEmailSettings().catch(() => undefined)),
    agent: call(() => emailService.getAgentEmailSettings().catch(() => defaultAgentEmailSettings)),
  });
  yield* put(appConfigActions.toggleEmailFeature((client ?? defaultClientEmailSettings).emailQueuesEnabled));
  yield* put(emailActions.setAgentSettings(agent));
  if (!client) yield* retryClientEmailSettings();
}
