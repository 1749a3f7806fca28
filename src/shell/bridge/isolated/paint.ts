import type { PaintedRectangle } from '../../common/wire';
import type { MainProcess } from './main-process';

const frameMs = 16;
const changes = ['resize', 'scroll', 'load', 'toggle', 'transitionrun', 'animationstart', 'mouseover', 'focusin'];

/** Parts that touch must still do so on the screen, so they are made of its pixels, as the browser rounds them. */
const inPixels = (length: number) => Math.round(length * devicePixelRatio);

/** A pixel is there or not. */
function isMostlyOpaque(colour: string): boolean {
  return Number(/(?:^rgba\(.*,|\/) ([\d.e-]+)\)$/.exec(colour)?.[1] ?? 1) >= 0.5;
}

/** Whether the whole box shows. A canvas counts by its pixels, which are reported apart. */
function paints(element: Element, style: CSSStyleDeclaration): boolean {
  return (
    isMostlyOpaque(style.backgroundColor) ||
    style.backgroundImage !== 'none' ||
    element.matches('img, svg, video, iframe, input') ||
    [...element.childNodes].some((node) => node instanceof Text && node.data.trim())
  );
}

function intersect(a: PaintedRectangle, b: PaintedRectangle): PaintedRectangle {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  return { x, y, width, height: Math.min(a.y + a.height, b.y + b.height) - y };
}

function boxOf(element: Element): PaintedRectangle {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  const x = inPixels(left);
  const y = inPixels(top);
  return { x, y, width: inPixels(right) - x, height: inPixels(bottom) - y };
}

/** A box with round corners, as its middle and one line for each pixel of the corners. */
function rounded(box: PaintedRectangle, cornerRadius: string): PaintedRectangle[] {
  const side = Math.min(box.width, box.height);
  const wanted = Number.parseFloat(cornerRadius) * (cornerRadius.includes('%') ? side / 100 : devicePixelRatio);
  const radius = Math.floor(Math.min(wanted || 0, side / 2));
  const parts = [{ ...box, y: box.y + radius, height: box.height - 2 * radius }];
  for (let row = 0; row < radius; row++) {
    const inset = Math.round(radius - Math.sqrt(radius ** 2 - (radius - row - 0.5) ** 2));
    const line = { x: box.x + inset, width: box.width - 2 * inset, height: 1 };
    parts.push({ ...line, y: box.y + row }, { ...line, y: box.y + box.height - 1 - row });
  }
  return parts;
}

function borders(box: PaintedRectangle, style: CSSStyleDeclaration): PaintedRectangle[] {
  const [top = 0, right = 0, bottom = 0, left = 0] = ['top', 'right', 'bottom', 'left'].map((side) =>
    inPixels(Number.parseFloat(style.getPropertyValue(`border-${side}-width`))),
  );
  return [
    { ...box, height: top },
    { ...box, y: box.y + box.height - bottom, height: bottom },
    { ...box, width: left },
    { ...box, x: box.x + box.width - right, width: right },
  ];
}

function painted(element: Element, clip: PaintedRectangle, covered?: PaintedRectangle): PaintedRectangle[] {
  const style = getComputedStyle(element);
  if (style.display === 'none' || style.opacity === '0') return [];
  const box = boxOf(element);
  const inside = covered && intersect(box, covered);
  const isCovered = inside?.width === box.width && inside.height === box.height;
  const counts = !isCovered && style.visibility === 'visible';
  const shows = counts && paints(element, style);

  const parts = shows ? rounded(box, style.borderTopLeftRadius) : counts ? borders(box, style) : [];
  const own = parts.map((part) => intersect(part, clip));
  // The overflow of the root and the body is the viewport's.
  const clips = style.overflow !== 'visible' && !element.matches('html, body');
  const children = [...element.children, ...(element.shadowRoot?.children ?? [])].flatMap((child) =>
    painted(child, clips ? intersect(box, clip) : clip, shows ? box : covered),
  );
  return [...own.filter(({ width, height }) => width > 0 && height > 0), ...children];
}

/** Windows can't be transparent, so they are cut to what their page paints. */
export function reportPaint(main: MainProcess): void {
  let reported: string | undefined;
  let isDue = false;

  function report(): void {
    isDue = false;
    if (!document.documentElement) return;
    const viewport = { x: 0, y: 0, width: inPixels(innerWidth), height: inPixels(innerHeight) };
    const rectangles = painted(document.documentElement, viewport);
    if (JSON.stringify(rectangles) !== reported) main.post({ type: 'painted', rectangles });
    reported = JSON.stringify(rectangles);

    const willEnd = (animation: Animation) => animation.effect?.getComputedTiming().endTime !== Infinity;
    if (document.getAnimations().some((each) => each.playState === 'running' && willEnd(each))) schedule(frameMs);
  }

  // A timer, since a hidden window gets no animation frames and must have its shape before it is shown.
  function schedule(delay = 0): void {
    if (!isDue) setTimeout(report, delay);
    isDue = true;
  }

  const everything = { subtree: true, childList: true, attributes: true, characterData: true };
  new MutationObserver(() => schedule()).observe(document, everything);
  for (const type of changes) {
    for (const target of [window, document]) target.addEventListener(type, () => schedule(), true);
  }
  document.fonts.addEventListener('loadingdone', () => schedule());
}
