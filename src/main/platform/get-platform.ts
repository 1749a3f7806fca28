/*
 * Chooses the platform's factory by name and lets it build the platform: `darwin` gives macOS, and
 * any other name gives Windows. Both factories are imported statically, so the modules of both are
 * loaded on either system.
 */
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import type { PlatformName } from '#shell';
import { platformFactory as macOsPlatformFactory } from './macos/platform-factory';
import type { Platform } from './platform';
import type { StartupServices } from './service-context';
import { platformFactory as windowsPlatformFactory } from './windows/platform-factory';

export async function getPlatform(
  platformName: PlatformName,
  applicationName: string,
  startupOptions: ApplicationStartupOptions,
  services: StartupServices,
): Promise<Platform> {
  const platformFactory = platformName === 'darwin' ? macOsPlatformFactory : windowsPlatformFactory;
  return platformFactory(applicationName, startupOptions, services);
}
