import { app } from '#shell';
import { installBridgeQueries } from './bridge-queries/bridge-queries';
import { installConfigurationQuery } from './deployment/configuration-query';
import { loadDeployment } from './deployment/deployment';
import { installExternalLinkOpener } from './links/external-links';
import { logger } from './logging/logger';
import { installCrashHandling } from './startup/crash-handling';
import { adjustUserAgent, setEngineSwitches } from './startup/engine-settings';
import { installExitHandling, onAppStartError } from './startup/exit';
import { applyPathOptions } from './startup/path-options';
import { endIfSecondInstance } from './startup/second-instance';
import { getStartupOptions } from './startup/startup-options';
import { installSubscriptionRegistry } from './subscriptions/subscription-registry';

/** The load order. No module does anything when it is imported. */
async function main(): Promise<void> {
  // The terminal may close before the application does.
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {});
  if (!app.commandLine.includes('--enable-logging')) logger.muteConsole();
  const appStartupOptions = getStartupOptions(app.commandLine);
  app.once('open-url', (event, link) => {
    event.preventDefault();
    appStartupOptions.customLink = link;
  });
  const folderError = applyPathOptions(appStartupOptions);
  if (!folderError) await endIfSecondInstance(appStartupOptions);
  installSubscriptionRegistry();
  await loadDeployment();
  logger.open();
  // Only now can it be logged, in the default folder.
  if (folderError) throw folderError;

  installExitHandling();
  installCrashHandling(appStartupOptions);
  installBridgeQueries();
  installConfigurationQuery();
  installExternalLinkOpener();
  setEngineSwitches();
  adjustUserAgent();

  // The services are most of this program. They load while the browser starts.
  const loadServices = () => import('./startup/app-ready');
  await app.ready(loadServices);
  const { onAppReady } = await loadServices();
  await onAppReady(appStartupOptions);
}

main().catch(onAppStartError);
