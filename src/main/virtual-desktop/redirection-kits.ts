import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { firstValueFrom } from 'rxjs';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { logger } from '../logging/logger';
import { getShellAppPath } from '../paths/application-paths';
import { getHKCUKeyValue, type WindowsRegistryService } from '../registry/windows-registry-service';
import type { AppWindow } from '../window/app-window';
import type { ExecutionEnvironment } from '../window/window-parameters';

type Window = Pick<AppWindow, 'executeScript'>;
type PageFunction = (...args: string[]) => unknown;

const redirectionServerKey = '\\Software\\VMware, Inc.\\HTML5 Redirection Server';

const environmentSDK = {
  'Non-VDI': async () => {},
  Citrix: initializeCitrixSDK,
  VMware: initializeVMwareSDK,
};

/** Puts the vendor's kit and our glue into the window's page, so that its media are handled on the user's own machine. */
export function initializeSDK(
  environment: ExecutionEnvironment,
  window: Window,
  registry: WindowsRegistryService,
): Promise<void> {
  return environmentSDK[environment](window, registry);
}

function initializeCitrixSDK(window: Window): Promise<void> {
  return inject('Citrix', window, []);
}

async function initializeVMwareSDK(window: Window, registry: WindowsRegistryService): Promise<void> {
  const session = await getSessionNumber(registry);
  if (!session) {
    logger.error('[VMware] Error fetching sessionNumber. Continuing without loading VMware SDK');
    return;
  }
  await inject('VMware', window, [await getWssPortNumber(session, registry), await getClientId(session, registry)]);
}

const getSessionNumber = (registry: WindowsRegistryService) =>
  firstValueFrom(registry.listRegistrySubkeys({ hive: 'HKCU', key: redirectionServerKey }));

const getWssPortNumber = (session: string, registry: WindowsRegistryService) =>
  getHKCUKeyValue(`${redirectionServerKey}\\${session}`, 'secureWebport', registry);

const getClientId = (session: string, registry: WindowsRegistryService) =>
  getHKCUKeyValue(`\\Volatile Environment\\${session}`, 'ViewClient_Client_ID', registry);

async function inject(vendor: 'Citrix' | 'VMware', window: Window, glueArguments: string[]): Promise<void> {
  const log = createPrefixedLogger(`[${vendor}]`, logger);
  try {
    executeFunction(window, await loadFunction(`${vendor.toLowerCase()}-kit.js`, 'sdk'));
    log.debug('WebRTC redirection SDK loaded');
    executeFunction(
      window,
      await loadFunction(`${vendor.toLowerCase()}-glue.js`, `initialize${vendor}`),
      glueArguments,
    );
    log.debug(`${vendor} initialization script executed`);
  } catch (error) {
    log.error('Loading main window failed', error);
  }
}

async function loadFunction(fileName: string, name: string): Promise<PageFunction> {
  const resource = await import(pathToFileURL(join(getShellAppPath(), 'virtual-desktop', fileName)).href);
  if (typeof resource[name] !== 'function') throw new Error(`${fileName} offers no function "${name}"`);
  return resource[name];
}

/** Not awaited: a failure inside the page reaches the log of unhandled failures. */
function executeFunction(window: Window, pageFunction: PageFunction, args: string[] = []): void {
  void window.executeScript(`(${pageFunction})(...${JSON.stringify(args)})`);
}
