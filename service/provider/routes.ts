/*
 * Serves the sign-in page and hands the paths below the issuer to the OpenID library. Both
 * handlers ask for the provider when a request comes, not when the routes are added. A correct
 * login completes the pending interaction and sends the browser back into the library's flow.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { pageHeaders } from '../pages/page';
import type { State } from '../state';
import { issuerPath, signInPath } from './client';
import type { LazyProvider } from './provider';
import { accountOf, failurePage, signInPage } from './sign-in-page';
import { chooseLanguage } from './texts';

interface SignIn {
  Querystring: { ui_locales?: string };
  Body: string | undefined;
}

export function addProviderRoutes(app: FastifyInstance, state: State, provider: LazyProvider): void {
  async function signIn(request: FastifyRequest<SignIn>, reply: FastifyReply) {
    const { oidc } = await provider();
    const language = chooseLanguage(request.query.ui_locales, request.headers);
    reply.headers(pageHeaders);
    try {
      // Called only for its check: it rejects when the request belongs to no live interaction, and
      // the visitor gets the failure page.
      await oidc.interactionDetails(request.raw, reply.raw);
    } catch {
      return reply.code(400).send(failurePage(language));
    }
    if (request.method !== 'POST') return signInPage(language);

    const form = new URLSearchParams(request.body);
    const accountId = accountOf(form);
    if (!accountId) return signInPage(language, form.get('login') ?? '');

    state.lastSignedIn = accountId;
    const next = await oidc.interactionResult(request.raw, reply.raw, { login: { accountId, remember: false } });
    // After a POST, 303 makes the browser fetch the next address with GET.
    return reply.redirect(next, 303);
  }

  app.addHook('onRequest', state.outages.hookFor('provider'));

  app.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, text, done) =>
    done(null, text),
  );
  app.route<SignIn>({ method: ['GET', 'POST'], url: `${signInPath}/:uid`, handler: signIn });

  app.register(async (library) => {
    // The library reads the bodies of its requests itself.
    library.removeAllContentTypeParsers();
    // Finishing without touching the body leaves the stream for the library to consume.
    library.addContentTypeParser('*', (_request, _body, done) => done(null));
    library.route({
      method: ['GET', 'POST'],
      url: `${issuerPath}/*`,
      async handler({ raw, url }, reply) {
        const { handle } = await provider();
        // The library writes to the raw response, so Fastify must not send a reply of its own.
        reply.hijack();
        await handle(Object.assign(raw, { originalUrl: url, url: url.slice(issuerPath.length) }), reply.raw);
      },
    });
  });
}
