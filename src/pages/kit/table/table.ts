/*
 * Puts the roles and ARIA attributes of a table on the elements that carry these directives. An
 * input left undefined leaves its attribute out. The tabindex of -1 lets scripts focus an element
 * without making it a tab stop; sorting and arrow keys come from separate directives.
 */
import { Directive, input } from '@angular/core';

@Directive({
  selector: '[strellTable]',
  host: {
    role: 'table',
    tabindex: '-1',
    '[attr.aria-label]': 'ariaLabel()',
    '[attr.aria-describedby]': 'ariaDescribedby()',
    '[attr.aria-rowcount]': 'ariaRowCount()',
    '[attr.aria-colcount]': 'ariaColCount()',
  },
})
export class StrellTable {
  readonly ariaLabel = input<string>();
  readonly ariaDescribedby = input<string>();
  readonly ariaRowCount = input<number>();
  readonly ariaColCount = input<number>();
}

/** The selected row is the tab stop of its table's body. */
@Directive({
  selector: '[strellTableRow]',
  host: {
    role: 'row',
    '[attr.aria-rowindex]': 'ariaRowIndex()',
    '[attr.selected]': 'isSelected()',
    '[attr.tabindex]': 'isFocusable() && isSelected() ? 0 : -1',
  },
})
export class StrellTableRow {
  readonly ariaRowIndex = input<number>();
  /**
   * Undefined omits the `selected` attribute, while false writes it as "false". With no row
   * selected all rows get -1, and `StrellArrowUpDownNavigation` then makes the first enabled one
   * the tab stop after the first render.
   */
  readonly isSelected = input<boolean>();
  /**
   * False keeps even the selected row out of the Tab order.
   */
  readonly isFocusable = input(true);
  /** Has no effect: the arrow keys go by the class "disabled". */
  readonly isDisabled = input(false);
}

/**
 * `StrellArrowNavigationTableCol` looks for this very role to decide whether a row needs a tab
 * stop of its own.
 */
@Directive({
  selector: '[strellTableRowHeader]',
  host: { role: 'rowheader', tabindex: '-1', '[attr.aria-rowindex]': 'ariaRowIndex()' },
})
export class StrellTableRowHeader {
  readonly ariaRowIndex = input<number>();
}

@Directive({
  selector: '[strellTableColHeader]',
  host: { role: 'columnheader', tabindex: '-1', '[attr.aria-colindex]': 'ariaColIndex()' },
})
export class StrellTableColHeader {
  readonly ariaColIndex = input<number>();
}

@Directive({
  selector: '[strellTableCol]',
  host: {
    role: 'cell',
    tabindex: '-1',
    '[attr.aria-colindex]': 'ariaColIndex()',
    '[attr.rowspan]': 'rowSpan()',
    '[attr.aria-rowspan]': 'rowSpan()',
    '[attr.colspan]': 'colSpan()',
    '[attr.aria-colspan]': 'colSpan()',
  },
})
export class StrellTableCol {
  readonly ariaColIndex = input<number>();
  /**
   * Feeds both the native attribute, which lays out the cell, and its ARIA counterpart.
   */
  readonly rowSpan = input<number>();
  readonly colSpan = input<number>();
}

/**
 * For a component's `imports`: a directive missing here stays without effect in templates that
 * rely on this list.
 */
export const strellTableDirectives = [
  StrellTable,
  StrellTableRow,
  StrellTableRowHeader,
  StrellTableColHeader,
  StrellTableCol,
] as const;
