import { NavigationEnd, NavigationError, type Router } from '@angular/router';
import { delay, firstValueFrom } from 'rxjs';
import { takeOne } from '#shared/streams/take-one';

/** A time, since a hidden window never paints. */
const paintingMs = 500;

/** When the SDKs may load without holding up the first screen. Call it before the first navigation. */
export function afterFirstScreen(router: Router): Promise<unknown> {
  const isOver = (event: unknown) => event instanceof NavigationEnd || event instanceof NavigationError;
  return firstValueFrom(router.events.pipe(takeOne(isOver), delay(paintingMs)));
}
