import { join } from 'node:path';
import { combineUrl } from '#shared/addresses/combine-url';
import { app } from '#shell';

export function getShellAppPath(): string {
  return app.folder('application');
}

export function getPreloadPath(fileName: string): string {
  return join(getShellAppPath(), fileName);
}

export function getHostIndexPath(): string {
  return 'host/index';
}

/** For the path of a `file:` address: a leading "/" is dropped, so this is no file path outside Windows. */
export function getAppRelativePath(relativePath: string): string {
  return combineUrl(getShellAppPath(), relativePath);
}
