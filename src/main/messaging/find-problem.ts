import * as v from 'valibot';

/** In characters, roughly. A page's whole local storage fits. */
const largestMessage = 8 * 1024 * 1024;
const sizeOfAValue = 8;

function isTooLarge(args: unknown[]): boolean {
  const seen = new Set<object>();
  const waiting: unknown[] = [args];
  let size = 0;
  while (waiting.length > 0 && size <= largestMessage) {
    const value = waiting.pop();
    size += typeof value === 'string' ? value.length : sizeOfAValue;
    if (typeof value !== 'object' || value === null || seen.has(value)) continue;
    seen.add(value);
    if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) size += value.byteLength;
    else for (const member of membersOf(value)) waiting.push(member);
  }
  return size > largestMessage;
}

function membersOf(value: object): Iterable<unknown> {
  if (value instanceof Map || value instanceof Set) return value;
  if (value instanceof Error) return [value.message, value.stack, ...Object.values(value)];
  return Array.isArray(value) ? Object.values(value) : Object.entries(value).flat();
}

/** Says where a message's arguments break their declaration, without quoting them: they may be private. */
export function findProblem(declared: v.GenericSchema, args: unknown[]): string | undefined {
  if (isTooLarge(args)) return 'it is too large';
  const issue = v.safeParse(declared, args, { abortEarly: true }).issues?.[0];
  if (!issue) return undefined;
  const fault = issue.input === undefined ? 'is missing' : `fails the check "${issue.type}"`;
  return `argument ${v.getDotPath(issue)} ${fault}`;
}
