import { getSessionId } from './cookies';

const hidden = '[hidden]';
const maxDepth = 8;
const launchParameter = /([?&](?:code|uCode|sid|state|soap|signalr|connectionToken)=)[^&#\s"']*/gi;

// Kept after the session's end: a request that fails late still names its session.
const sessionIds = new Set<string>();

export function rememberSessionId(sessionId: string | undefined): void {
  if (sessionId) sessionIds.add(sessionId);
}

/** A copy of what is about to leave for a log, telemetry or an error report, without session id and launch query. */
export function withoutSecrets<Value>(value: Value): Value {
  rememberSessionId(getSessionId());
  const forms = [...sessionIds].flatMap((id) => [id, encodeURIComponent(id)]);
  const sessionId = new RegExp(forms.map((form) => form.replace(/\W/g, '\\$&')).join('|'), 'gi');

  function clean(member: unknown, depth: number): unknown {
    if (typeof member === 'string') {
      return (forms.length > 0 ? member.replace(sessionId, hidden) : member).replace(launchParameter, `$1${hidden}`);
    }
    if (typeof member !== 'object' || member === null || member instanceof Date) return member;
    if (depth > maxDepth) return hidden;
    if (Array.isArray(member)) return member.map((item) => clean(item, depth + 1));
    const members = Object.fromEntries(Object.entries(member).map(([key, item]) => [key, clean(item, depth + 1)]));
    if (!(member instanceof Error)) return members;
    const { name, message, stack } = member;
    return Object.assign(new Error(), members, clean({ name, message, stack }, depth));
  }

  return clean(value, 0) as Value;
}
