/*
 * Turns a right click that the page left alone into a report to the main process, and draws the
 * menu whose entries come back as `popup-menu`. The position stays on this side: it is kept in
 * `place` with the report and used once the entries arrive. An open menu is offered every event of
 * the listed types, and a choice goes back as the entry's index.
 */
import type { ContextMenuFacts } from '../../common/wire';
import { afterPage } from './after-page';
import type { MainProcess } from './main-process';
import { PopupMenu } from './popup-menu';

/** While a menu is open these are its own, as with a native one: the page hears no click, key or loss of focus. */
const menuEvents = [
  ...['keydown', 'keyup', 'pointerdown', 'pointerup', 'mousedown', 'mouseup', 'mousemove', 'click', 'auxclick'],
  ...['contextmenu', 'focus', 'blur', 'focusin', 'focusout'],
];

function factsAbout(target: EventTarget | undefined): ContextMenuFacts {
  const isEditable = target instanceof Element && target.matches(':read-write');
  const isSecret = target instanceof HTMLInputElement && target.type === 'password';
  const selectionText = isSecret ? '' : String(getSelection() ?? '');
  return {
    selectionText,
    isEditable,
    editFlags: {
      canUndo: isEditable && document.queryCommandEnabled('undo'),
      canRedo: isEditable && document.queryCommandEnabled('redo'),
      canCut: isEditable && selectionText !== '',
      canCopy: selectionText !== '',
      canPaste: isEditable,
      canSelectAll: document.queryCommandEnabled('selectAll'),
    },
  };
}

export function handleContextMenu(main: MainProcess): void {
  let place = { x: 0, y: 0 };
  let menu: PopupMenu | undefined;

  // Added before the page's listeners, to come before them.
  for (const type of menuEvents) addEventListener(type, (event) => menu?.take(event), true);

  afterPage('contextmenu', (event) => {
    if (event.defaultPrevented) return;
    event.preventDefault();
    place = { x: event.clientX, y: event.clientY };
    // The first stop of the path is the innermost element, also inside an open shadow tree, where
    // the target seen from the window would be the host.
    main.post({ type: 'context-menu', facts: factsAbout(event.composedPath()[0]) });
  });

  main.on('popup-menu', ({ entries }) => {
    // The old menu goes first. Its callback clears `menu`, which would otherwise wipe out the new
    // one, and it gives focus back to the page before the new menu remembers where focus was.
    menu?.close();
    menu = new PopupMenu(entries, (index) => {
      menu = undefined;
      // Index 0 is a choice too, so only undefined stands for a menu closed without one.
      if (index !== undefined) main.post({ type: 'menu-choice', index });
    });
    menu.open(place);
  });
}
