import cors, { type FastifyCorsOptions } from '@fastify/cors';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** The host window's telemetry adds these to its requests. */
export const correlationHeaders = ['Request-Id', 'Request-Context', 'traceparent', 'tracestate'];

/** Which pages may call the paths that begin with `below`. Without `allowedHeaders`, any header is allowed. */
export interface CrossOriginRule
  extends Pick<FastifyCorsOptions, 'origin' | 'methods' | 'credentials' | 'allowedHeaders' | 'exposedHeaders'> {
  below: string;
}

/** The rule with the longest matching path holds. A server can have the plugin only once. */
export async function addCrossOriginRules(app: FastifyInstance, rules: CrossOriginRule[]): Promise<void> {
  const longestFirst = rules.toSorted((one, other) => other.below.length - one.below.length);
  await app.register(cors, {
    delegator: async ({ url }: FastifyRequest) => ({
      maxAge: 600,
      ...(longestFirst.find(({ below }) => url.startsWith(below)) ?? { origin: false }),
    }),
  });
}
