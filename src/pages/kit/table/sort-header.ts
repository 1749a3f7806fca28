/*
 * Makes an element a sort header by wrapping its content in a button with an icon. It stores no
 * direction itself: clicks and keys become a request to the surrounding container, and the icon,
 * its label and `aria-sort` are derived from the container's state. Thus choosing one header also
 * resets the look of the one before.
 */
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
} from '@angular/core';
import { StrellIcon } from '../icon';
import { STRELL_TEXT } from '../texts';
import { StrellSortContainerDirective } from './sort-container';

/**
 * By direction; the entry '' also serves each header that is not the active one. The labels are
 * text keys.
 */
const looks = {
  asc: { icon: 'arrow-up', label: 'TABLE.HEADER.SORT.ASC', ariaSort: 'ascending' },
  desc: { icon: 'arrow-down', label: 'TABLE.HEADER.SORT.DESC', ariaSort: 'descending' },
  '': { icon: 'sorting', label: 'TABLE.HEADER.SORT.SORTABLE', ariaSort: 'none' },
} as const;

/**
 * Optional only to replace Angular's general injection error with one that names the missing
 * directive.
 */
function injectContainer(): StrellSortContainerDirective {
  const container = inject(StrellSortContainerDirective, { optional: true });
  if (!container) throw new Error('strellSortHeader must have parent element with the strellSortContainer directive.');
  return container;
}

@Component({
  selector: '[strellSortHeader]',
  exportAs: 'strellSortHeader',
  imports: [StrellIcon],
  template: `
    <button
      type="button"
      class="strell-sort-header-button"
      [class.strell-sort-header-button_icon-hidden]="disabled()"
      [disabled]="disabled()"
      [attr.tabindex]="multipleControls() ? -1 : null"
    >
      <div class="strell-sort-header-button__slot"><ng-content /></div>
      <span class="strell-sort-header-button__icon" role="img" [attr.aria-label]="text(look().label)">
        <strell-icon [name]="look().icon" [size]="14" />
      </span>
    </button>
  `,
  styleUrl: './sort-header.css',
  host: {
    '[attr.aria-sort]': 'look().ariaSort',
    '(click)': 'activate($event)',
    '(keydown.enter)': 'activate($event)',
    '(keydown.space)': 'activate($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellSortHeaderComponent implements OnInit {
  private readonly container = injectContainer();
  private readonly destroyRef = inject(DestroyRef);

  /** The id of the header: the field that it sorts by. */
  readonly strellSortHeader = input.required<string>();
  readonly start = input<'asc' | 'desc'>('asc');
  /** Adds an unsorted state to the cycle. */
  readonly enableClear = input(false, { transform: booleanAttribute });
  /**
   * The transform lets the bare attribute `disabled` count as true.
   */
  readonly disabled = input(false, { transform: booleanAttribute });
  /**
   * Takes the button out of the Tab order, for a header that holds further controls.
   */
  readonly multipleControls = input(false, { transform: booleanAttribute });

  protected readonly text = inject(STRELL_TEXT);
  /**
   * With 'first' active and 'desc', the header 'first' shows the down arrow and the others the
   * neutral icon, although they read the same direction.
   */
  protected readonly look = computed(() => {
    const { active, direction } = this.container.state();
    return looks[active === this.strellSortHeader() ? direction : ''];
  });

  /**
   * Required inputs cannot be read in the constructor yet. The id is kept in a constant so that
   * exactly the registered one is released.
   */
  ngOnInit(): void {
    const id = this.strellSortHeader();
    this.container.register(id);
    this.destroyRef.onDestroy(() => this.container.deregister(id));
  }

  protected activate(event: Event): void {
    // Or the button would turn the key into a click, and sort again.
    event.preventDefault();
    // The listeners sit on the host, where a click beside the disabled button still arrives.
    if (this.disabled()) return;
    this.container.sort({
      strellSortHeader: this.strellSortHeader(),
      start: this.start(),
      enableClear: this.enableClear(),
    });
  }
}
