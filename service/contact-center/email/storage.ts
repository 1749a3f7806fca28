/*
 * Serves the bytes of attachments, one path for download and upload. Both find the file through
 * the mailroom for the session's agent. An upload fills in the content of a file that was
 * announced before, and does so once.
 */
import multipart from '@fastify/multipart';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { found, Refusal } from '../../http/refusal';
import type { State } from '../../state';
import { admit } from './requests';

export const largestFile = 25_000_000;

export async function addStorageRoutes(app: FastifyInstance, state: State): Promise<void> {
  // The extra byte keeps a file of exactly `largestFile` bytes below the parser's limit.
  await app.register(multipart, { limits: { files: 1, fileSize: largestFile + 1 } });

  function fileIn(request: FastifyRequest) {
    const { mailroom, agent, path } = admit(state, request);
    return mailroom.fileOf(agent, path.attachmentId);
  }

  app.get('/:attachmentId', (request, reply) =>
    reply.type('application/octet-stream').send(found(fileIn(request).content, 'content')),
  );

  app.post('/:attachmentId', async (request, reply) => {
    const file = fileIn(request);
    // Comes before the body is read. An empty Buffer is truthy, so a stored file of zero bytes
    // counts too.
    if (file.content) throw new Refusal(409, 'That attachment is stored already.');
    const part = await request.file();
    const content = await part?.toBuffer();
    if (part?.fieldname !== 'file' || content?.length !== file.size) {
      throw new Refusal(400, 'This needs a part named "file", of the size that was announced.');
    }
    file.content = content;
    return reply.code(201).send();
  });
}
