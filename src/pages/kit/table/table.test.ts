/*
 * Renders a whole table with the sorting and arrow key directives and drives it as a user would.
 * The recorded `sortChange` events show the direction cycles, and the ids of the focused elements
 * show the way of the keyboard.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { screen } from '@testing-library/dom';
import { userEvent } from '@testing-library/user-event';
import { expect, it } from 'vitest';
import { StrellArrowNavigationTableCol, StrellArrowUpDownNavigation } from './arrow-navigation';
import { type Sort, StrellSortContainerDirective } from './sort-container';
import { StrellSortHeaderComponent } from './sort-header';
import { strellTableDirectives } from './table';

/**
 * Row A has the class "disabled", so the body's navigation should start at B. The undisplayed
 * button in each row must be skipped by Left and Right. Links and buttons get ids such as B1 and
 * B2.
 */
@Component({
  imports: [
    ...strellTableDirectives,
    StrellArrowNavigationTableCol,
    StrellArrowUpDownNavigation,
    StrellSortContainerDirective,
    StrellSortHeaderComponent,
  ],
  template: `
    <table strellTable strellSortContainer active="first" direction="desc" (sortChange)="sorts.push($event)">
      <thead>
        <tr strellTableRowHeader strellArrowNavigationTableCol>
          <th strellTableColHeader strellSortHeader="first">first</th>
          <th strellTableColHeader strellSortHeader="plain">plain</th>
          <th strellTableColHeader strellSortHeader="downward" start="desc">downward</th>
          <th strellTableColHeader strellSortHeader="clearing" enableClear>clearing</th>
          <th strellTableColHeader strellSortHeader="both" start="desc" enableClear>both</th>
          <th strellTableColHeader strellSortHeader="off" disabled>off</th>
        </tr>
      </thead>
      <tbody strellArrowUpDownNavigation>
        @for (name of ['A', 'B', 'C']; track name) {
          <tr strellTableRow strellArrowNavigationTableCol [id]="name" [class.disabled]="$first">
            <td strellTableCol>
              <a href="#" [id]="name + 1">1</a>
              <span style="display: none"><button>hidden</button></span>
              <button [id]="name + 2">2</button>
            </td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
class Table {
  readonly sorts: Sort[] = [];
}

/**
 * The navigation directives set their tab stops only after the first render, so no test may press
 * a key before this resolves.
 */
async function show() {
  const fixture = TestBed.createComponent(Table);
  await fixture.whenStable();
  return { fixture, sorts: fixture.componentInstance.sorts };
}

// Each enabled header begins with 'asc', since 'first' is the active one. For "both" the cycle is
// desc, asc, '', so 'asc' is followed by '', 'desc' and 'asc' again.
it.each([
  ['plain', ['asc', 'desc', 'asc', 'desc']],
  ['downward', ['asc', 'desc', 'asc', 'desc']],
  ['clearing', ['asc', 'desc', '', 'asc']],
  ['both', ['asc', '', 'desc', 'asc']],
  ['off', []],
])('the header "%s" goes through %j', async (id, directions) => {
  const { sorts } = await show();
  // Clicks the cell, not its button: a disabled button would swallow the click before the header's
  // own check is reached.
  for (let click = 0; click < 4; click++) screen.getByText(id).closest('th')?.click();
  // The first entry is the initial sort, emitted by the container before any click.
  expect(sorts).toEqual([
    { active: 'first', direction: 'desc' },
    ...directions.map((direction) => ({ active: id, direction })),
  ]);
});

it('sorts once for a key, and tells assistive technology', async () => {
  const { fixture, sorts } = await show();
  // Tab reaches the header row itself; the first ArrowRight enters it at "first", the second moves
  // to "plain".
  await userEvent.keyboard('{Tab}{ArrowRight}{ArrowRight}{Enter}');
  await fixture.whenStable();
  expect(sorts.slice(1)).toEqual([{ active: 'plain', direction: 'asc' }]);
  // The name joins the header's content and the label of its icon.
  expect(screen.getByRole('columnheader', { name: 'plain Ascending sort' }).ariaSort).toBe('ascending');
  expect(screen.getByRole('columnheader', { name: 'first Sortable row' }).ariaSort).toBe('none');
});

it('is one tab stop in its body, and the arrows lead around in it', async () => {
  await show();
  // Lands on the header row, so the first Tab of the list enters the body.
  await userEvent.tab();
  const visited = [];
  for (const key of [
    'Tab',
    'ArrowUp',
    'ArrowDown',
    'ArrowRight',
    'ArrowRight',
    'ArrowRight',
    'ArrowDown',
    'ArrowLeft',
  ]) {
    await userEvent.keyboard(`{${key}}`);
    visited.push(document.activeElement?.id);
  }
  // Up from B wraps to C, and Down returns to B. Right passes B1 and B2 and wraps to B1; Down from
  // inside B goes on to C, where Left enters at the last control, C2.
  expect(visited).toEqual(['B', 'C', 'B', 'B1', 'B2', 'B1', 'C', 'C2']);
});
