/*
 * Keeps the first of equal values, in order; objects are equal only by identity.
 */
import { isDefined } from '../assertions/is-defined';

export function uniqueValues<Value>(values: readonly Value[]): NonNullable<Value>[] {
  return [...new Set(values)].filter(isDefined);
}
