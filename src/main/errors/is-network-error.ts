export function isNetworkError(error: unknown): boolean {
  const message = error instanceof Error ? error.message : error;
  return typeof message === 'string' && message.replace('Error: ', '').startsWith('net::');
}
