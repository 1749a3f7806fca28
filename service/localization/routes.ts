/*
 * Serves the translations of both projects, one route per project and language. Each request reads
 * the texts anew, so a change made by a control shows in the next answer without a restart.
 */
import { createHash } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { type FileLanguage, fileLanguages } from '#shared/languages/file-languages';
import type { State } from '../state';
import { type Project, remoteName } from './translations';

export function addLocalizationRoutes(app: FastifyInstance, { outages, translations }: State): void {
  function serve(base: string, project: Project, language: FileLanguage): void {
    app.get(`${base}/${remoteName(project, language)}`, async (request, reply) => {
      const body = JSON.stringify(await translations.read(project, language));
      // The tag is a hash of the body: same texts give the same tag and a 304 without content,
      // while a changed text gives a new tag and the full body.
      const tag = `"${createHash('sha256').update(body).digest('base64url')}"`;
      reply.header('ETag', tag);
      if (request.headers['if-none-match'] === tag) return reply.code(304).send();
      return reply.type('application/json').send(body);
    });
  }

  app.addHook('onRequest', outages.hookFor('localization'));
  for (const language of fileLanguages) {
    serve('/Localization/kessa-client', 'host', language);
    serve('/Localization/Strell.Core', 'strell', language);
  }
}
