import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import type { PlatformName } from '#shell';
import type { Platform } from './platform';
import type { StartupServices } from './service-context';
import { platformFactory } from './windows/platform-factory';

export async function getPlatform(
  platformName: PlatformName,
  applicationName: string,
  startupOptions: ApplicationStartupOptions,
  services: StartupServices,
): Promise<Platform> {
  if (platformName === 'win32') return platformFactory(applicationName, startupOptions, services);
  throw new Error('This version has no macOS flavour. Start it without --shell-platform=darwin.');
}
