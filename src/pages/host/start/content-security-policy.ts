import { serviceDomain } from '#shared/addresses/service-domain';
import type { PluginConfigurations } from '#shared/configuration/entries';

/** Scheme, host and port at the start of a text; host and port may be wildcards. */
const originPattern = /^(?:http|ws)(s?):\/\/((?:\*\.)?[\w.-]+(?::(?:\d+|\*))?)(?=$|[/?#])/i;

function textsIn(value: unknown): string[] {
  if (typeof value === 'string') return [value];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(textsIn) : [];
}

/** The origins that the deployment names, and the other hosts of the service's domain, each for HTTP and WebSockets. */
export function connectSources(configurations: PluginConfigurations): string[] {
  const { apiUrl } = configurations.core.core;
  const domain = serviceDomain(apiUrl);
  const siblings = domain ? [`${new URL(apiUrl).protocol}//*.${domain}:*`] : [];

  const sources = [...textsIn(configurations), ...siblings].flatMap((text) => {
    const [, secure, host] = originPattern.exec(text) ?? [];
    return host ? [`http${secure}://${host}`, `ws${secure}://${host}`] : [];
  });
  return [...new Set(sources)];
}

/** Adds to the policy of `index.html` what is known only at start. A page must pass both. */
export function restrictConnections(configurations: PluginConfigurations): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = `connect-src 'self' blob: data: ${connectSources(configurations).join(' ')}`;
  document.head.append(policy);
}
