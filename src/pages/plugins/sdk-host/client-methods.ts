/*
 * Turns a message from a framed client into a call on the host's services. The client host narrows
 * the message with `isClientRequest`, `answersTo` then runs the entry of that name from one table,
 * and `streamOf` tells which requests take the place of an earlier one. An entry pairs checks with
 * a runner, so the runner gets arguments whose form was already tested. A new method needs both
 * its name in `ClientMethod` and an entry here, as the `Record` type refuses either alone.
 */
import { isObservable, type Observable } from 'rxjs';
import type { LogLevelName } from '#shared/logging/log-severity-level';
import { type ClientMethod, type ClientRequest, sdkProtocol } from '#shared/platform-sdk/messages';
import type { ClientFrame } from './client-frames';
import type { ClientServices, ClientToast } from './client-services';

type Check<Value> = (value: unknown) => value is Value;
type Target = ClientServices & { frame: ClientFrame };

interface Method {
  accepts(args: unknown[]): boolean;
  run(target: Target, args: unknown[]): unknown;
}

const isText = (value: unknown) => typeof value === 'string';
const isOptionalText = (value: unknown) => value === undefined || isText(value);
const isAnything = (_value: unknown): _value is unknown => true;

function isToast(value: unknown): value is ClientToast {
  // With `?? {}`, null and undefined fail the checks below instead of throwing. The default covers
  // a missing ttl only: null is no number, and NaN fails `>= 0`.
  const { id, type, content, ttl = 0 } = (value ?? {}) as Record<string, unknown>;
  return isText(id) && isText(content) && isOptionalText(type) && typeof ttl === 'number' && ttl >= 0;
}

function method<Args extends unknown[]>(
  checks: { [Index in keyof Args]: Check<Args[Index]> },
  run: (target: Target, ...args: Args) => unknown,
): Method {
  return {
    // Goes through the checks, not the arguments: a missing argument is tested as undefined. So an
    // empty list will do for `notification.playSound`, but not for `toast.hide`.
    accepts: (args) => checks.every((check, index) => check(args[index])),
    // Cuts off surplus arguments, which no check has seen.
    run: (target, args) => run(target, ...(args.slice(0, checks.length) as Args)),
  };
}

const log = (level: LogLevelName) =>
  method([isText, isAnything], ({ logging, frame }, message, data) =>
    logging[level](`[${frame.origin}] ${message}`, ...(data === undefined ? [] : [data])),
  );

const methods: Record<ClientMethod, Method> = {
  'frame.ready': method([], ({ frame }) => frame.ready.next()),
  'authentication.getToken': method([], ({ authentication }) => authentication.getToken()),
  'logging.system': log('system'),
  'logging.error': log('error'),
  'logging.warn': log('warn'),
  'logging.info': log('info'),
  'logging.debug': log('debug'),
  'i18n.language$': method([], ({ i18n }) => i18n.language$),
  // Only these members: an action needs a function, which no message can carry.
  'toast.show': method([isToast], ({ toast }, { id, type, content, ttl }) => toast.show({ id, type, content, ttl })),
  'toast.hide': method([isText], ({ toast }, id) => toast.hide(id)),
  'toast.closedToasts$': method([], ({ toast }) => toast.closedToasts$),
  'featureFlags.getSetFor': method([isText], ({ featureFlags }, group) => featureFlags.getSetFor(group)),
  'notification.playSound': method([isOptionalText], ({ notification }, name) => notification.playSound(name)),
  'context.pushDataTo': method([isText, isAnything], ({ context }, key, data) => context.pushDataTo(key, data)),
  'context.subscribeTo': method([isText], ({ context }, key) => context.subscribeTo(key)),
};

export function isClientRequest(data: unknown): data is ClientRequest {
  const { protocol, id, method: name, args } = (data ?? {}) as Record<string, unknown>;
  if (protocol !== sdkProtocol || !isText(id) || !isText(name) || !Array.isArray(args)) return false;
  // `hasOwn` must come first: a name such as `toString` would otherwise find an inherited
  // function, which has no `accepts`.
  return Object.hasOwn(methods, name) && methods[name as ClientMethod].accepts(args);
}

export function answersTo(request: ClientRequest, target: Target): Observable<unknown> | Promise<unknown> {
  // What a runner throws leaves here at once; the `defer` around this call makes it an error of
  // the stream.
  const result = methods[request.method].run(target, request.args);
  return isObservable(result) ? result : Promise.resolve(result);
}

/** What a request subscribes to, if it is one for a stream that never ends. */
export function streamOf({ method, args }: ClientRequest): string | undefined {
  // The key is part of the result, so subscriptions to two keys run side by side, while a second
  // one to the same key replaces the first.
  if (method === 'context.subscribeTo') return `${method} ${args[0]}`;
  return method.endsWith('$') ? method : undefined;
}
