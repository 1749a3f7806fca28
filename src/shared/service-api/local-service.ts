/** Browsers find every name under `localhost` by themselves; Node.js doesn't, and uses 127.0.0.1. */
export const localServiceHost = 'api.orvane.localhost';

export const controlPagePath = '/control';

/** The one line that the service writes to whoever connects to its lease socket. */
export interface LeaseGreeting {
  port: number;
}

/** The place of the private socket that stands for the service of a user-data folder. */
export const leaseAddress = (userDataFolder: string) => `${userDataFolder}/local-service-lease`;
