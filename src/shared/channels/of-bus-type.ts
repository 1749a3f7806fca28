import { filter, type OperatorFunction } from 'rxjs';
import type { AppNotification, BusType } from './types';

/** Passes the bus records of the given types, with their payloads typed. */
export function ofBusType<Type extends BusType>(
  ...types: readonly Type[]
): OperatorFunction<AppNotification, AppNotification<Type>> {
  const wanted = new Set<string>(types);
  return filter(({ type }: AppNotification) => wanted.has(type)) as OperatorFunction<
    AppNotification,
    AppNotification<Type>
  >;
}
