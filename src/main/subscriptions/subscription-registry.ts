import { Observable, type Subscription } from 'rxjs';

const live = new Set<Subscription>();
const librarySubscribe = Observable.prototype.subscribe;

/** Records every stream subscription made from now on, those inside operators included, until it ends. */
export function installSubscriptionRegistry(): void {
  Observable.prototype.subscribe = function subscribe(this: Observable<unknown>, ...args: unknown[]) {
    const subscription: Subscription = Reflect.apply(librarySubscribe, this, args);
    if (!subscription.closed && !live.has(subscription)) {
      live.add(subscription);
      subscription.add(() => live.delete(subscription));
    }
    return subscription;
  };
}

/**
 * Ends every recorded subscription without completing it, so a promise made from a stream never settles afterwards.
 * What must outlive this is a plain listener or plain asynchronous code.
 */
export function disposeAllSubscriptions(): { beforeDispose: number; afterDispose: number } {
  const recorded = [...live];
  for (const subscription of recorded) subscription.unsubscribe();
  return { beforeDispose: recorded.length, afterDispose: live.size };
}
