/*
 * Holds the sort state of a table as one signal that its headers read and change. A header
 * registers its id, then calls `sort`, which works out the next direction, stores it and emits it.
 * The `active` and `direction` inputs write to the same signal but do not emit by themselves.
 */
import { Directive, Input, type OnInit, output, signal } from '@angular/core';
import { outputToObservable } from '@angular/core/rxjs-interop';
import { defer, startWith } from 'rxjs';

export type SortDirection = 'asc' | 'desc' | '';

export interface Sort {
  active: string | undefined;
  direction: SortDirection;
}

export interface SortRequest {
  strellSortHeader: string;
  start: 'asc' | 'desc';
  enableClear: boolean;
}

/**
 * With start 'desc' and `enableClear` the cycle is desc, asc, '': after 'asc' comes '', then
 * 'desc'. A direction outside the cycle has index -1 and so leads to its first entry.
 */
function nextDirection(current: SortDirection, { start, enableClear }: SortRequest): SortDirection {
  const cycle: SortDirection[] = start === 'desc' ? ['desc', 'asc'] : ['asc', 'desc'];
  if (enableClear) cycle.push('');
  return cycle[(cycle.indexOf(current) + 1) % cycle.length] ?? '';
}

/** Knows by which of its headers a table is sorted. The owner of the rows sorts them. */
@Directive({ selector: '[strellSortContainer]', exportAs: 'strellSortContainer' })
export class StrellSortContainerDirective implements OnInit {
  private readonly current = signal<Sort>({ active: undefined, direction: '' });
  /**
   * Kept only to detect duplicates.
   */
  private readonly sortHeaders = new Set<string>();

  readonly state = this.current.asReadonly();
  readonly sortChange = output<Sort>();
  /**
   * Deferred, so that a subscriber starts with the state at its subscription, not at construction.
   */
  readonly sortValue$ = defer(() => outputToObservable(this.sortChange).pipe(startWith(this.state())));

  @Input() set active(active: string | undefined) {
    this.current.update((sort) => ({ ...sort, active }));
  }

  @Input() set direction(direction: SortDirection | undefined) {
    if (direction && direction !== 'asc' && direction !== 'desc') {
      throw new Error(`${direction} is not a valid sort direction ('asc' or 'desc').`);
    }
    this.current.update((sort) => ({ ...sort, direction: direction ?? '' }));
  }

  /**
   * The inputs are set by now, so a complete initial sort is announced once, like a later one.
   */
  ngOnInit(): void {
    const sort = this.state();
    if (sort.active && sort.direction) this.sortChange.emit(sort);
  }

  register(id: string): void {
    if (!id) throw new Error('strellSortHeader must have a unique id.');
    if (this.sortHeaders.has(id)) throw new Error(`Cannot have two strellSortHeaders with the same id (${id}).`);
    this.sortHeaders.add(id);
  }

  deregister(id: string): void {
    this.sortHeaders.delete(id);
  }

  sort(request: SortRequest): void {
    const active = request.strellSortHeader;
    const before = this.state();
    // A newly chosen header begins with 'asc'; `start` shapes the cycle from there on.
    this.current.set({
      active,
      direction: before.active === active ? nextDirection(before.direction, request) : 'asc',
    });
    this.sortChange.emit(this.state());
  }
}
