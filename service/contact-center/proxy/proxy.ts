/*
 * Puts the backend's routes behind the proxy's prefix on a Fastify instance. Each handler builds a
 * `BackendRequest` from the HTTP request, awaits the route's answer and returns it as `data` in an
 * envelope. Whatever a route throws goes to `sendFailure`, which gives it the same envelope with a
 * code and a message.
 */
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { type BackendFailure, type ProxyEnvelope, proxyPrefix } from '#shared/contact-center/proxy';
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import type { LazyProvider } from '../../provider/provider';
import type { State } from '../../state';
import { BackendRefusal, type BackendRequest, type BackendRoute } from './route';

function sendFailure(error: FastifyError, request: FastifyRequest, reply: FastifyReply) {
  // An error without a status was not thrown as a refusal, so it is logged and goes out as a 500.
  if (!error.statusCode) console.error(`Request ${request.id} failed:`, error);
  const { statusCode = 500, message } = error;
  // Used when the error brings no code of its own: a body that Fastify cannot parse has status 400
  // and becomes `FORMAT_ERROR`.
  const general = statusCode < 500 ? BackendErrorCode.FORMAT_ERROR : BackendErrorCode.INTERNAL_ERROR;
  const data = { id: request.id, code: error instanceof BackendRefusal ? error.resultCode : general, message };
  return reply.code(statusCode).send({ data } satisfies ProxyEnvelope<BackendFailure>);
}

/** The client proxy: it hands the backend the `Session` header as its cookie, and wraps every answer. */
export function addProxyRoutes(app: FastifyInstance, routes: BackendRoute[], state: State, provider: LazyProvider) {
  app.addHook('onRequest', state.outages.hookFor('proxy'));
  app.setErrorHandler(sendFailure);
  app.get(`${proxyPrefix}/alive`, () => ({ alive: true }));

  for (const { endpoint, answer } of routes) {
    app.route<{ Querystring: BackendRequest['query'] }>({
      method: endpoint.method,
      url: proxyPrefix + endpoint.path,
      async handler({ id, host, params, query, body, headers }): Promise<ProxyEnvelope> {
        // Filled through `setCookie` while the route answers and read after the `await`. A cookie
        // set later than that would not reach the client.
        const cookies: string[] = [];
        const data = await answer({
          state,
          center: state.contactCenter.center,
          provider,
          origin: `http://${host}`,
          parameters: params as object,
          query,
          body,
          sessionCookie: headers.session?.toString(),
          setCookie: (cookie) => cookies.push(`${cookie}; Path=/; HttpOnly`),
        });
        // The cookies go into the envelope's `headers`, not into those of the HTTP response, and
        // the key is absent if none was set.
        return { data, headers: { 'X-Request-ID': id, ...(cookies.length > 0 && { 'set-cookie': cookies }) } };
      },
    });
  }
}
