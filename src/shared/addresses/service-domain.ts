/** The domain of the service's hosts: that of its API without the first label. An IP address or a bare domain has none. */
export function serviceDomain(apiUrl: string): string | undefined {
  const { hostname } = new URL(apiUrl);
  const [, ...labels] = hostname.split('.');
  return labels.length >= 2 && !/^[\d.]+$/.test(hostname) ? labels.join('.') : undefined;
}

/** Whether the user's token may go to an address: a host of the service, reached by the API's own scheme. */
export function isServiceAddress(address: URL, apiUrl: string): boolean {
  const api = new URL(apiUrl);
  const domain = serviceDomain(apiUrl);
  const isOwnHost = address.hostname === api.hostname || (!!domain && address.hostname.endsWith(`.${domain}`));
  return isOwnHost && address.protocol === api.protocol;
}
