import { Injectable } from '@angular/core';
import { BehaviorSubject, combineLatest, debounceTime, distinctUntilChanged, map } from 'rxjs';

const settleMs = 100;

@Injectable({ providedIn: 'root' })
export class MainNavbarHoveredService {
  private readonly pointerOver = new BehaviorSubject(false);
  private readonly innerElementOpen = new BehaviorSubject(false);

  readonly navbarHovered$ = combineLatest([this.pointerOver, this.innerElementOpen]).pipe(
    debounceTime(settleMs),
    map((flags) => flags.includes(true)),
    distinctUntilChanged(),
  );

  setNavbarHovered(hovered: boolean): void {
    this.pointerOver.next(hovered);
  }

  /** For what belongs to the column but lies outside it, such as a tab's menu. */
  setNavbarInnerElementOpen(open: boolean): void {
    this.innerElementOpen.next(open);
  }
}
