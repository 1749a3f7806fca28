import { type Observable, ReplaySubject } from 'rxjs';

/** How clients share data. A new subscriber first gets what was last pushed to its key. */
export class PlatformHostContextBus {
  private readonly producers = new Map<string, ReplaySubject<unknown>>();

  pushDataTo(key: string, data: unknown): void {
    this.producerOf(key).next(data);
  }

  subscribeTo(key: string): Observable<unknown> {
    return this.producerOf(key).asObservable();
  }

  dispose(): void {
    for (const producer of this.producers.values()) producer.complete();
    this.producers.clear();
  }

  private producerOf(key: string): ReplaySubject<unknown> {
    const producer = this.producers.get(key) ?? new ReplaySubject(1);
    this.producers.set(key, producer);
    return producer;
  }
}
