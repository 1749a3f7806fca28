import { isDefined } from './is-defined';

function withCallSite(message: string): string {
  const frames = new Error().stack?.split('\n').slice(1, 4) ?? [];
  return `${message} ${frames.join('\n')}`;
}

export function assert(condition: unknown, message: string): asserts condition {
  if (!condition) throw new Error(withCallSite(message));
}

export function assertIsDefined<Value>(value: Value, message?: string): asserts value is NonNullable<Value> {
  assert(isDefined(value), message || "Expected 'val' to be defined");
}
