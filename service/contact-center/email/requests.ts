/*
 * Holds what the handlers of the e-mail services share: their paths, their refusals and the check
 * that a request belongs to a session. A handler calls `admit` first, which refuses with 401 or
 * gives back the agent, the path parameters and helpers bound to this request. A `Problem` carries
 * its list of errors along to the error handler.
 */
import type { FastifyRequest } from 'fastify';
import * as v from 'valibot';
import type { StorageLocation, ValidationError } from '#shared/contact-center/email';
import { Refusal } from '../../http/refusal';
import type { State } from '../../state';
import type { StoredFile } from './mail';

const root = '/contact-center/email';
export const emailPaths = { root, actions: `${root}/actions`, queries: `${root}/odata`, storage: `${root}/storage` };

/** A refusal whose reasons the agent gets to read. */
export class Problem extends Refusal {
  constructor(readonly errors: ValidationError[]) {
    super(400, 'One or more validation errors occurred.');
  }
}

export const problem = (errorCode: string, message: string) => new Problem([{ errorCode, message }]);

export type EmailRequest = ReturnType<typeof admit>;

/** The credential of all three services is the bare session id. */
export function admit({ contactCenter: { center, mailroom } }: State, request: FastifyRequest) {
  const session = center.sessionOf(request.headers.authorization);
  if (!session) throw new Refusal(401, 'This needs the id of a live session in the Authorization header.');
  return {
    mailroom,
    agent: session.agent,
    path: request.params as Record<'bindingId' | 'mailId' | 'draftId' | 'attachmentId', string>,
    // Gives the parsed output, with the form's defaults and conversions applied, not the raw body.
    // A refusal names the first issue alone, by its dotted path, or "The body" if the issue has
    // none.
    body<Form extends v.GenericSchema>(form: Form): v.InferOutput<Form> {
      const { success, output, issues } = v.safeParse(form, request.body);
      if (success) return output;
      throw new Refusal(400, `${v.getDotPath(issues[0]) ?? 'The body'} is missing or has the wrong form.`);
    },
    locationOf: ({ id }: StoredFile): StorageLocation => ({
      location: `http://${request.host}${emailPaths.storage}/${id}`,
      headers: [{ name: 'Authorization', value: session.id }],
    }),
  };
}
