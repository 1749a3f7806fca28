/*
 * These tests drive the combobox, the dropdown and the filter count in a rendered page, by keys
 * and clicks, and check what a user or a caller would notice: the focused row, the presence of a
 * listbox, the text shown and the calls that reach the handlers. The chosen value is a prop that
 * the mock handlers don't change, so a list that is opened again starts from the same choice. The
 * keys build on one another within a test, so their order matters.
 */
import { screen } from '@testing-library/react';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { byId, renderView } from '../../testing/render-view';
import { ComboboxDropdown } from './combobox';
import { Dropdown } from './dropdown';
import { FilterCount } from './filter-link';

describe('the combobox', () => {
  // Shared by all the options, so one call in total proves that a single row ran its action.
  const action = vi.fn();
  const option = (id: string, more = {}) => ({ id, value: id, action, ...more });
  const data = [
    [option('Fruit', { nonSelectable: true }), option('apple')],
    [option('secret', { hide: true }), option('pear'), option('plum')],
  ];

  test('opens at the chosen option, wraps past headings and hidden options, and chooses once', async () => {
    const select = vi.fn();
    const { user } = renderView(<ComboboxDropdown id="c" data={data} selectedId="pear" select={select} />);
    await user.tab();
    const visited: unknown[] = [];
    // The first key opens the list at pear and the second moves to plum. The third wraps past the
    // heading to apple, and the last wraps back to plum. The hidden option is never visited.
    for (const key of ['{ArrowDown}', '{ArrowDown}', '{ArrowDown}', '{ArrowUp}']) {
      await user.keyboard(key);
      visited.push(document.activeElement?.textContent);
    }
    expect(visited).toEqual(['pear', 'plum', 'apple', 'plum']);

    await user.keyboard('{Enter}');
    expect(select.mock.calls).toEqual([[data[1]?.[2]]]);
    expect(action).toHaveBeenCalledOnce();
    expect(screen.queryByRole('listbox')).toBeNull();
    expect(document.activeElement).toBe(screen.getByRole('combobox'));

    await user.keyboard(' ');
    // Plum was chosen, but `selectedId` still says pear, and the prop decides where the list
    // opens.
    expect(document.activeElement?.textContent).toBe('pear');
  });

  test.each(['Escape', 'Tab', 'outside', 'force'])('closes without a choice by %s', async (way) => {
    const select = vi.fn();
    const menu = (force: boolean) => (
      <ComboboxDropdown id="c" data={data} selectedId="secret" select={select} forceCloseOptions={force} />
    );
    const { user, rerender } = renderView(menu(false));
    await user.click(screen.getByText('secret'));
    // A hidden option can label the closed box but can't take the focus, so the list opens at the
    // first selectable row.
    expect(document.activeElement?.textContent).toBe('apple');

    if (way === 'force') rerender(menu(true));
    else if (way === 'outside') await user.click(document.body);
    else await user.keyboard(`{${way}}`);
    expect(screen.queryByRole('listbox')).toBeNull();
    expect(select).not.toHaveBeenCalled();
  });
});

describe('the dropdown', () => {
  const reload = vi.fn();
  const options = [
    { id: 7, displayName: 'Billing' },
    { id: 8, displayName: 'Reload', action: reload },
  ];

  test('reports a choice or its clearing, but only runs an action', async () => {
    const set = vi.fn();
    const { user } = renderView(
      <Dropdown id="d" options={options} optional selectedValue={7} setSelectedValue={set} />,
    );
    expect(byId('d-selected').textContent).toBe('Billing');
    // Once the list is open, each Tab goes one row further through the clearing row, Billing and
    // Reload. So one Tab clears, two choose 7 and three run the action.
    await user.keyboard('{Tab}{Enter}{Tab}{Enter}');
    await user.keyboard('{Enter}{Tab}{Tab} ');
    await user.keyboard('{Enter}{Tab}{Tab}{Tab}{Enter}');
    await user.keyboard('{ArrowDown}{ArrowDown}{ArrowUp}{Enter}');
    // Reload leaves no entry here, because an option with an action runs it instead of reporting
    // its id.
    expect(set.mock.calls).toEqual([[''], [7], ['']]);
    expect(reload).toHaveBeenCalledOnce();
  });

  test('closes by Escape, which no dialog around it hears, and behind the focus', async () => {
    const set = vi.fn();
    const unspentKeys = vi.fn();
    // It listens on the window, so it hears a key after the handlers inside the page and can tell
    // whether one of them prevented the default.
    const hear = (event: KeyboardEvent) => event.defaultPrevented || unspentKeys(event.key);
    addEventListener('keydown', hear);
    onTestFinished(() => removeEventListener('keydown', hear));
    const { user } = renderView(
      <>
        <Dropdown id="d" options={options} setSelectedValue={set} />
        <input />
      </>,
    );
    await user.keyboard('{Tab}{Enter}{Tab}{Escape}');
    expect(screen.queryByRole('listbox')).toBeNull();
    expect(document.activeElement).toBe(byId('d-list'));
    expect(unspentKeys.mock.calls.flat()).not.toContain('Escape');

    // With the list closed, Escape is left for others to hear. The list then opens again, and two
    // Tabs reach its last row, so that the next one leaves it.
    await user.keyboard('{Escape}{Enter}{Tab}{Tab}');
    expect(screen.getByRole('listbox')).toBeTruthy();
    await user.keyboard('{Tab}');
    expect(document.activeElement).toBe(screen.getByRole('textbox'));
    expect(screen.queryByRole('listbox')).toBeNull();
    expect(unspentKeys.mock.calls.flat()).toContain('Escape');
    expect(set).not.toHaveBeenCalled();
  });

  test.each([{ options: [] }, { options, disabled: true }])('stays closed when empty or disabled', async (props) => {
    const { user } = renderView(<Dropdown id="d" defaultValue="Choose" {...props} />);
    await user.click(screen.getByText('Choose'));
    expect(screen.queryByRole('listbox')).toBeNull();
  });

  test.each([
    [{ selected: 0 }, 'All (1,200)'],
    [{ selected: 1200, hideCount: true }, 'All'],
    [{ selected: 3 }, '3 of 1,200'],
    [{ selected: 3, linkText: 'Some' }, 'Some'],
  ])('counts %o as "%s"', (props, text) => {
    expect(renderView(<FilterCount total={1200} {...props} />).container.textContent).toBe(text);
  });
});
