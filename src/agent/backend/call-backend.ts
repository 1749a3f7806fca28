/*
 * Turns an endpoint description into a gateway request: it fills the path, appends the query,
 * picks the gateway method and unwraps the data of the answer. The API objects beside it send
 * their requests through it.
 */
import { type Endpoint, pathOf } from '#shared/contact-center/endpoint';
import { AppManager, type GatewayRequest } from './gateway';
import { buildSessionHeaders } from './session-headers';

const gatewayMethods = { GET: 'get', POST: 'post', PUT: 'put', DELETE: 'delete' } as const;

interface Extras<Body> extends Pick<GatewayRequest, 'headers' | 'keepalive' | 'isAuth' | 'ringMs'> {
  body?: Body;
  /** A member without a value is left out. */
  query?: Record<string, string | number | boolean | undefined>;
}

export function queryText(query: Extras<unknown>['query'] = {}): string {
  // Only undefined is left out: { a: undefined, b: 0 } becomes ?b=0, and false is sent too.
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value === undefined ? [] : `${name}=${encodeURIComponent(value)}`,
  );
  return pairs.length > 0 ? `?${pairs.join('&')}` : '';
}

/** Calls a route, with the session's headers unless others are given, and gives the backend's answer. */
export async function callBackend<Path extends string, Body, Answer>(
  endpoint: Endpoint<Path, Body, Answer>,
  values: Parameters<typeof pathOf<Path>>[1],
  { body, query, ...extras }: Extras<NoInfer<Body>> = {},
): Promise<Answer | undefined> {
  const url = pathOf(endpoint, values) + queryText(query);
  // The extras are spread last, so headers given by a caller replace the session's whole set and
  // are not merged with it.
  const request = { url, options: body, headers: buildSessionHeaders(), ...extras };
  const { data } = await AppManager.getInstance()[gatewayMethods[endpoint.method]]<Answer>(request);
  // A null answer becomes undefined, so callers have one empty case to handle; 0 and false pass
  // through.
  return data ?? undefined;
}
