import type { Edge } from '../../common/wire';
import { followMouse } from './dragging';
import type { MainProcess } from './main-process';

const edges: Edge[] = ['n', 's', 'w', 'e', 'nw', 'ne', 'sw', 'se'];

/** A corner is an angle as thin as the sides, so that it takes no more from a button that stands there. */
const style = `
  [popover] { all: initial; position: fixed; --thickness: 4px; }
  [popover]::backdrop { display: none; }
  i { position: fixed; }
  .n, .s { left: 0; right: 0; height: var(--thickness); cursor: ns-resize; }
  .w, .e { top: 0; bottom: 0; width: var(--thickness); cursor: ew-resize; }
  .nw, .ne, .sw, .se {
    width: 16px;
    height: 16px;
    clip-path: polygon(0 0, 100% 0, 100% var(--thickness), var(--thickness) var(--thickness), var(--thickness) 100%, 0 100%);
  }
  .n, .nw, .ne { top: 0; }
  .s, .sw, .se { bottom: 0; }
  .w, .nw, .sw { left: 0; }
  .e, .ne, .se { right: 0; }
  .nw, .se { cursor: nwse-resize; }
  .ne, .sw { cursor: nesw-resize; }
  .ne { rotate: 90deg; }
  .se { rotate: 180deg; }
  .sw { rotate: 270deg; }
`;

function createGrip(main: MainProcess, edge: Edge): HTMLElement {
  const grip = document.createElement('i');
  grip.className = edge;
  // So the cursor stays while the pointer is ahead of the edge.
  grip.addEventListener('pointerdown', (down) => down.isTrusted && grip.setPointerCapture(down.pointerId));
  grip.addEventListener('mousedown', (down) => down.isTrusted && down.button === 0 && followMouse(main, down, edge));
  return grip;
}

/** @returns What takes them away. */
function showGrips(main: MainProcess): () => void {
  const layer = document.createElement('div');
  layer.popover = 'manual';
  layer.append(...edges.map((edge) => createGrip(main, edge)));
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(style);
  const host = document.createElement('div');
  const root = host.attachShadow({ mode: 'closed' });
  root.adoptedStyleSheets = [sheet];
  root.append(layer);

  // In the top layer the last comer lies on top, such as the backdrop of the page's dialog.
  function raise(): void {
    document.documentElement.append(host);
    layer.showPopover();
  }
  raise();
  addEventListener('toggle', raise, true);
  return () => {
    removeEventListener('toggle', raise, true);
    host.remove();
  };
}

/** A window without the system's frame is resized by invisible strips along the edges of its page. */
export function allowResizing(main: MainProcess): void {
  let hide: (() => void) | undefined;
  main.on('resize-grips', ({ shown }) => {
    hide?.();
    hide = shown ? showGrips(main) : undefined;
  });
}
