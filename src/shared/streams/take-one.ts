import { filter, type MonoTypeOperatorFunction, type Observable, take } from 'rxjs';

/** Like `first`, but a source that ends without such a value is no error. */
export function takeOne<Value>(
  predicate: (value: Value, index: number, source: Observable<Value>) => boolean = () => true,
): MonoTypeOperatorFunction<Value> {
  return (source) =>
    source.pipe(
      filter((value, index) => predicate(value, index, source)),
      take(1),
    );
}
