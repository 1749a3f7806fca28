/*
 * Turns a flat list of menu items into the replies that a panel expects of a menu on the bus. An
 * entry's id is its position plus one, and 0 is the root, so ids hold only for the list they were
 * made from. Nothing is kept between calls: the caller passes the current list and revision each
 * time.
 */
import { Variant } from '@jellybrick/dbus-next';
import type { MenuItem } from '../api/menu';

/** A method's reply: its signature and its values. */
export type Answer = [signature: string, ...values: unknown[]];

export const menuProperties = {
  Version: new Variant('u', 3),
  Status: new Variant('s', 'normal'),
  TextDirection: new Variant('s', 'ltr'),
};

const rootId = 0;

function propertiesOf(item: MenuItem | undefined): Record<string, Variant> {
  // The root's id 0 looks up `items[-1]`, which is undefined and so ends here, as does an id past
  // the end.
  if (!item) return { 'children-display': new Variant('s', 'submenu') };
  if (item.type) return { type: new Variant('s', item.type) };
  // A single "_" marks an access key.
  const label = (item.label ?? '').replaceAll('_', '__');
  // "save_as" is sent as "save__as", and shown with one underscore.
  return { label: new Variant('s', label), enabled: new Variant('b', item.enabled !== false) };
}

/** The methods of "com.canonical.dbusmenu" for a menu of one level, whose entries count from 1. */
export function menuMethods(
  items: readonly MenuItem[],
  revision: number,
): Record<string, (...args: never[]) => Answer> {
  const ids = items.map((_item, index) => index + 1);
  const properties = (id: number) => propertiesOf(items[id - 1]);

  function layout(id: number): unknown[] {
    // Only the root has children, so the recursion ends after one level.
    const children = id === rootId ? ids.map((child) => new Variant('(ia{sv}av)', layout(child))) : [];
    return [id, properties(id), children];
  }

  function happened(id: number, event: string): void {
    // Looked up now, not when the action runs, so that a menu set in between can't change which
    // entry was meant.
    const item = items[id - 1];
    // After the reply: the action may end the connection.
    if (event === 'clicked' && item?.enabled !== false) setImmediate(() => item?.action?.());
  }

  return {
    GetLayout: (id: number) => ['u(ia{sv}av)', revision, layout(id)],
    // An empty list of ids asks for all entries.
    GetGroupProperties: (asked: number[]) => [
      'a(ia{sv})',
      (asked.length > 0 ? asked : ids).map((id) => [id, properties(id)]),
    ],
    AboutToShow: () => ['b', false],
    AboutToShowGroup: () => ['aiai', [], []],
    Event(id: number, event: string) {
      happened(id, event);
      return [''];
    },
    EventGroup(events: [id: number, event: string][]) {
      for (const [id, event] of events) happened(id, event);
      return ['ai', []];
    },
  };
}
