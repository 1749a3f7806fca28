import type { ConfigurationService } from '../deployment/configuration-service';

const originOf = (address: string) => new URL(address).origin;

/** The deployment's hosts, by the names that the tool's built-in list gives them. */
export function getDiagnosticHosts(configuration: ConfigurationService): Record<string, string> {
  const { apiUrl, localizationUrl, diagnosticHosts } = configuration.core;
  const addresses = {
    ...diagnosticHosts,
    api: apiUrl,
    localization: localizationUrl,
    contactCenter: configuration.getPluginConfiguration('contact-center').aliveCheckUrl,
  };
  const { protocol, hostname, port, origin } = new URL(
    configuration.getPluginConfiguration('call-center').socketAddress,
  );
  return {
    ...Object.fromEntries(Object.entries(addresses).map(([name, address]) => [name, originOf(address)])),
    callCenter: protocol === 'wss:' ? `${hostname}:${port || 443}` : origin,
  };
}
