import { isError } from '../logging/log-entry';
import { securityReplacer } from '../logging/sanitise';

const secretKey = /(token|verifier|secret|password|authorization|cookie|accessCode|authCode|^u_?code|^sid)$/i;
const queryOrFragment = /[?#][^\s"'<>\\]+/g;
const apiPath = /\/api\/[^\s"'<>\\:;,)]+/g;
const word = /^(?:[a-z][a-zA-Z-]{0,19}|v\d+|\{id\})?$/;
const maxDepth = 8;
/** A strict collector refuses the whole batch for one. */
const halfCharacter = /\p{Surrogate}/gu;

/** Queries carry sign-in codes, and the contact center has its session id among the values of its paths. */
function textWithoutSecrets(text: string): string {
  return text
    .replace(halfCharacter, '\ufffd')
    .replace(queryOrFragment, (part) => (/[=%]/.test(part) ? '' : part))
    .replace(apiPath, (path) =>
      path
        .split('/')
        .map((segment) => (word.test(segment) ? segment : '{id}'))
        .join('/'),
    );
}

function copy(value: unknown, depth: number): unknown {
  if (typeof value === 'string') return textWithoutSecrets(value);
  if (typeof value !== 'object' || value === null || value instanceof Date) return value;
  if (depth > maxDepth) return securityReplacer;
  if (Array.isArray(value)) return value.map((item) => copy(item, depth + 1));

  const members = Object.fromEntries(
    Object.entries(value).map(([key, member]) => [
      key,
      typeof member === 'string' && secretKey.test(key) ? securityReplacer : copy(member, depth + 1),
    ]),
  );
  if (!isError(value)) return members;
  const error = Object.assign(new Error(textWithoutSecrets(value.message)), members);
  return Object.defineProperties(error, {
    name: { value: value.name, configurable: true, writable: true },
    stack: { value: value.stack && textWithoutSecrets(value.stack), configurable: true, writable: true },
  });
}

/** A copy that may leave the machine: without credentials, and without the parts of addresses that can hold some. */
export function withoutSecrets<Value>(value: Value): Value {
  return copy(value, 0) as Value;
}
