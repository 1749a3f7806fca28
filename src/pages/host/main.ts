import { ignoreHastyAnswers } from '#kit/hasty-answers';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { ConfigurationQueries } from '#shared/channels/names';
import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { showStartFailure, watchStart } from './start/start-failure';

declare const preloadedApi: HostPreloadedApi;

// The application is a chunk of its own, so that this script can speak up whatever keeps that one from running.
async function start(): Promise<void> {
  const [{ bootstrap }, configurations] = await Promise.all([
    import('./start/bootstrap'),
    preloadedApi.ipcRenderer.invoke(ConfigurationQueries.PluginConfigurations),
  ]);
  await bootstrap(configurations);
}

pressHeldKeysOnce();
ignoreHastyAnswers();
watchStart();
start().catch((error) => {
  console.error('Unhandled exception', error);
  showStartFailure();
});
