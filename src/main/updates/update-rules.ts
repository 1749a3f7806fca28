/** Keeps out the packages of the product's other brands. That a package is genuine is the updater's to verify. */
export function isValidUpdate(downloadUrl: string, productShortName: string): boolean {
  const [firstWord = ''] = productShortName.split(/\s/);
  return downloadUrl.toLowerCase().includes(firstWord.toLowerCase());
}

export function extractErrorReason(error: unknown): string {
  if (typeof error === 'string') return error;
  return error instanceof Error ? error.stack || error.message : 'no error reason';
}

export function trimStackTrace(reason: string): string {
  return reason.replace(/ {4}at .*/s, '... <stack trace is trimmed>');
}
