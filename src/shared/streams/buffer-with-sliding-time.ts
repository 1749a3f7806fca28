import { buffer, connect, debounceTime, filter, type Observable } from 'rxjs';

/** Emits what has been collected whenever the source has been quiet for the given time, and when it ends. */
export function bufferWithSlidingTime<Value>(source: Observable<Value>, bufferTimeSpanMs: number): Observable<Value[]> {
  return source.pipe(
    connect((values) => values.pipe(buffer(values.pipe(debounceTime(bufferTimeSpanMs))))),
    filter((batch) => batch.length > 0),
  );
}
