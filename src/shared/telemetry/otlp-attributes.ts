import { isError } from '../logging/log-entry';

function convertFromArray(items: unknown[]): object {
  const parts = items.map((item, index) => {
    if (typeof item !== 'object' || Array.isArray(item)) return { [index]: item };
    const { error } = (item ?? {}) as { error?: unknown };
    return isError(error) ? { message: error.message, stack: error.stack } : item;
  });
  return Object.assign({}, ...parts);
}

/** An entry's data as the value of one attribute; nothing when there is nothing to say. */
export function convertFromLogEntryToOtlpAttributes(data: unknown): unknown {
  if (!data) return undefined;
  if (typeof data === 'string') return { message: data };
  const value = Array.isArray(data) ? convertFromArray(data) : data;
  return typeof value === 'object' && Object.keys(value).length === 0 ? undefined : value;
}
