/*
 * Builds the address for log uploads from the configured base; an undefined or empty base throws.
 */
import { combineUrl } from '../addresses/combine-url';

export const uploadPath = '/client/log/upload';

export function getLogUploadUrl(exportLogsRemoteUrl: string | undefined): string {
  if (!exportLogsRemoteUrl) throw new Error('Missing exportLogsRemoteUrl value in config.');
  return combineUrl(exportLogsRemoteUrl, uploadPath);
}
