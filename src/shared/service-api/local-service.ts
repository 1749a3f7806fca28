/** Browsers find every name under `localhost` by themselves; Node.js doesn't, and uses 127.0.0.1. */
export const localServiceHost = 'api.orvane.localhost';

/** Meetings need https and a name like the real service's. The application has its browser find this one here. */
export const localMeetingHost = 'meeting.vossa-local.blue';

/** Whatever proxy the environment names: Node.js and the browsers that it starts heed this from their next request on. */
export function reachWithoutProxy(environment: Record<string, string | undefined>): void {
  const exceptions = environment.no_proxy || environment.NO_PROXY;
  if (exceptions === '*') return;
  const names = [exceptions, '127.0.0.1', 'localhost', '.localhost', localMeetingHost];
  environment.no_proxy = environment.NO_PROXY = names.filter(Boolean).join(',');
}

export const controlPagePath = '/control';

/** The one line that the service writes to whoever connects to its lease socket. */
export interface LeaseGreeting {
  port: number;
  /** Of `localMeetingHost`, with the SHA-256 digest, in base64, of the public key of its certificate. */
  secure: { port: number; keyDigest: string };
}

/** The place of the private socket that stands for the service of a user-data folder. */
export const leaseAddress = (userDataFolder: string) => `${userDataFolder}/local-service-lease`;
