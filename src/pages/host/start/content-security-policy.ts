import { originPattern } from '#shared/addresses/origin-pattern';
import { serviceDomain } from '#shared/addresses/service-domain';
import type { PluginConfigurations } from '#shared/configuration/entries';

/** Not those of a service that is switched off. */
function textsIn(value: unknown): string[] {
  if (typeof value === 'string') return [value];
  if (typeof value !== 'object' || value === null || Reflect.get(value, 'isEnabled') === false) return [];
  return Object.values(value).flatMap(textsIn);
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

/** The origins of the analytics scripts that are switched on. */
export function scriptSources({ core }: PluginConfigurations): string[] {
  const { heap, appcues, pendo } = core.core.analytics;
  const origins = [heap, appcues, pendo].flatMap(({ isEnabled, scriptUrl }) =>
    isEnabled && scriptUrl ? [new URL(scriptUrl).origin] : [],
  );
  return [...new Set(origins)];
}

/** Adds to the policy of `index.html` what is known only at start. A page must pass both. */
export function restrictConnections(configurations: PluginConfigurations): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = [
    `connect-src 'self' blob: data: ${connectSources(configurations).join(' ')}`,
    `script-src 'self' ${scriptSources(configurations).join(' ')}`,
  ].join('; ');
  document.head.append(policy);
}
