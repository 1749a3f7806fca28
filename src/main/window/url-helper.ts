import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { logger } from '../logging/logger';
import { getAppRelativePath, getShellAppPath } from '../paths/application-paths';
import { loggableOptions } from '../startup/startup-options';
import { translationService } from '../translation/translation-service';

export function getPageUrl(pathRelativeToAppRoot: string): string {
  return pathToFileURL(join(getShellAppPath(), pathRelativeToAppRoot)).href;
}

/** The address of one of the application's pages, such as "host/index". The page reads its arguments from it. */
export function getApplicationStartupUrl(
  pathRelativeToAppRoot: string,
  startupOptions?: ApplicationStartupOptions,
  runOnStartup = false,
): string {
  const { currentLanguage, detectedLocale } = translationService;
  // No page needs the sign-in credentials, and the browser may keep an address in its profile.
  const options = startupOptions && loggableOptions(startupOptions);
  const appRelativePath = getAppRelativePath(pathRelativeToAppRoot);
  logger.info('Creating startup url', {
    startupOptions: options,
    currentLanguage,
    detectedLocale,
    appRelativePath,
  });

  const query = new URLSearchParams({ language: currentLanguage, detectedLocale, runOnStartup: `${runOnStartup}` });
  const fragment = options ? `#${encodeURIComponent(JSON.stringify(options))}` : '';
  return `${getPageUrl(pathRelativeToAppRoot)}?${query}${fragment}`;
}
