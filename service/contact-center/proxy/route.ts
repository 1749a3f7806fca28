/*
 * Joins a table of endpoints with an object of answers under the same keys and makes routes of
 * them. For each request `routesOf` runs an admission step, checks the body and calls the answer
 * with both results merged into the request. `openRoutes` admits anybody; `sessionRoutes` finds
 * the session by its cookie, or refuses with a 403. The types tie the parameters, body and result
 * of an answer to its endpoint.
 */
import * as v from 'valibot';
import type { AnswerOf, BodyOf, Endpoint, ParametersOf } from '#shared/contact-center/endpoint';
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { Refusal } from '../../http/refusal';
import type { LazyProvider } from '../../provider/provider';
import type { State } from '../../state';
import type { Center } from '../center/center';
import type { Session } from '../center/session';

/** A failure with the backend's result code. */
export class BackendRefusal extends Refusal {
  constructor(
    statusCode: number,
    readonly resultCode: BackendErrorCode | undefined,
    message: string,
  ) {
    super(statusCode, message);
  }
}

/** A request as the backend gets it from the proxy. */
export interface BackendRequest<Of extends Endpoint = Endpoint> {
  state: State;
  center: Center;
  provider: LazyProvider;
  /** The service's, as this client addresses it. */
  origin: string;
  parameters: ParametersOf<Of>;
  query: Record<string, string | undefined>;
  body: BodyOf<Of>;
  /**
   * Taken from the `Session` header, and undefined if the client sent none.
   */
  sessionCookie: string | undefined;
  setCookie(cookie: string): void;
}

export interface BackendRoute {
  endpoint: Endpoint;
  answer(request: BackendRequest): unknown;
}

// biome-ignore lint/suspicious/noConfusingVoidType: a route without an answer needs no `return`
type Result<Of extends Endpoint> = [AnswerOf<Of>] extends [undefined] ? void : AnswerOf<Of>;

/**
 * Has the keys of the table, so an endpoint without an answer does not compile. `More` is what
 * admission adds to the request.
 */
type Answers<Table extends Record<string, Endpoint>, More> = {
  [Name in keyof Table]: (
    request: BackendRequest<Table[Name]> & More,
  ) => Result<Table[Name]> | Promise<Result<Table[Name]>>;
};

/**
 * An endpoint without a form gets `undefined`, whatever was sent. Otherwise the answer receives
 * the schema's output and not the raw body, so conversions made by the schema take effect.
 */
function checkedBody({ body: form }: Endpoint, body: unknown): unknown {
  if (!form) return undefined;
  const { success, output, issues } = v.safeParse(form, body);
  if (success) return output;
  // Names only the first problem: a bad `sessionId` within `args` reads `args.sessionId is missing
  // or has the wrong form.` A problem with no path is put down to the body as a whole.
  const field = v.getDotPath(issues[0]) ?? 'The body';
  throw new BackendRefusal(400, BackendErrorCode.FORMAT_ERROR, `${field} is missing or has the wrong form.`);
}

function routesOf<Table extends Record<string, Endpoint>, More>(
  table: Table,
  answers: Answers<Table, More>,
  admit: (request: BackendRequest) => More,
): BackendRoute[] {
  return Object.entries(table).map(([name, endpoint]) => ({
    endpoint,
    answer(request) {
      // `Object.entries` loses the link between a name and its types. The cast is sound because
      // `Answers` has already matched the two.
      const answer = answers[name] as (request: BackendRequest & More) => unknown;
      // The order matters twice. `admit` runs before the body is checked, so a caller without a
      // session gets the 403 and not a format error. `body` stands last, so the checked one
      // replaces the raw one.
      return answer({ ...request, ...admit(request), body: checkedBody(endpoint, request.body) });
    },
  }));
}

/** Answers a table of endpoints that anybody may call. */
export function openRoutes<Table extends Record<string, Endpoint>>(table: Table, answers: Answers<Table, object>) {
  return routesOf(table, answers, () => ({}));
}

function sessionOf({ center, sessionCookie, parameters }: BackendRequest): Session {
  if (!sessionCookie) throw new BackendRefusal(403, undefined, 'This needs the session cookie in the Session header.');
  // Asked before the search, so that a terminated session gets its own code; any other cookie
  // without a session counts as expired.
  if (center.terminated.has(sessionCookie)) {
    throw new BackendRefusal(403, BackendErrorCode.SESSION_WAS_TERMINATED, 'The session was terminated.');
  }
  const session = center.sessions.find(({ cookie }) => cookie === sessionCookie);
  if (!session) throw new BackendRefusal(403, BackendErrorCode.SESSION_HAS_EXPIRED, 'The session has expired.');
  // Applies only to paths with a `:sessionId`. It stops a valid cookie from being used under the
  // id of another session.
  if ('sessionId' in parameters && parameters.sessionId !== session.id) {
    throw new BackendRefusal(403, BackendErrorCode.SESSION_IS_INVALID, 'The path names another session.');
  }
  // Set after the checks, so a refused request does not count as hearing from the client.
  session.lastHeardAt = Date.now();
  return session;
}

/** Answers a table of endpoints for the session of the cookie, which a `:sessionId` in the path must name too. */
export function sessionRoutes<Table extends Record<string, Endpoint>>(
  table: Table,
  answers: Answers<Table, { session: Session }>,
) {
  return routesOf(table, answers, (request) => ({ session: sessionOf(request) }));
}
