import { BreakpointObserver } from '@angular/cdk/layout';
import { type EnvironmentInjector, Injectable, inject, type Type } from '@angular/core';
import { BehaviorSubject, combineLatest, map } from 'rxjs';

/** Of the element whose size the supervisor can change. */
export const RESIZABLE_CONTAINER_CLASS = 'cca-resizable-container';

export interface SidePanelContent {
  component: Type<unknown>;
  environmentInjector?: EnvironmentInjector;
}

@Injectable({ providedIn: 'root' })
export class SidePanelService {
  private readonly content = new BehaviorSubject<SidePanelContent | undefined>(undefined);
  /** Until somebody chooses, it is open where it has room beside the screen. */
  private readonly choice = new BehaviorSubject<boolean | undefined>(undefined);
  private readonly isNarrow$ = inject(BreakpointObserver).observe('(max-width: 1199px)');

  readonly content$ = this.content.asObservable();
  readonly state$ = combineLatest([this.content, this.choice, this.isNarrow$]).pipe(
    map(([content, choice, { matches: isOverlay }]) => ({
      isOpen: content !== undefined && (choice ?? !isOverlay),
      isOverlay,
    })),
  );

  addComponentToSidePanel(component: Type<unknown>, environmentInjector?: EnvironmentInjector): void {
    if (component !== this.content.value?.component) this.content.next({ component, environmentInjector });
  }

  clearSidePanel(): void {
    this.content.next(undefined);
  }

  /** Without a value, the room that it has decides again. */
  setOpen(isOpen?: boolean): void {
    this.choice.next(isOpen);
  }
}
