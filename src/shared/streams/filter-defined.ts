/*
 * Narrows a stream to its defined values by filtering with `isDefined`.
 */
import { filter, type OperatorFunction } from 'rxjs';
import { isDefined } from '../assertions/is-defined';

export function filterDefined<Value>(): OperatorFunction<Value, NonNullable<Value>> {
  return filter(isDefined);
}
