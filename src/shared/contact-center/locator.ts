/** The answer to a GET of `ccLocatorApiUrl` with the user's access token. Who is no agent gets 204, without content. */
export interface AgentLocation {
  /** Scheme and host, without the port. */
  clientProxyUrl: string;
  clientProxyPort: number;
  podId: number;
  /** The phone that the contact center rings. */
  phoneNumber: string;
}
