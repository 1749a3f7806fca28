/** Browsers find every name under `localhost` by themselves; Node.js doesn't, and uses 127.0.0.1. */
export const localServiceHost = 'api.orvane.localhost';

export const controlPagePath = '/control';

/** The one line that the service writes to whoever connects to its lease socket. */
export interface LeaseGreeting {
  port: number;
}

/**
 * The socket that stands for the service of a user-data folder, given the folder's real path. It is in Linux's
 * abstract namespace: only one process can bind it, and it vanishes with that process, however that ends.
 */
export async function leaseAddress(realUserDataFolder: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(realUserDataFolder));
  const name = Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
  return `\0kessa-service-${name}`;
}
