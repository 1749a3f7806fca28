import type { AppWindowState } from '#shared/channels/types';
import type { Display, Point, Rectangle, Size, WindowOptions } from '#shell';
import type { DisplayService } from '../display/display-service';

/** Where a window goes that no display shows. */
export const fallbackPosition: Point = { x: 100, y: 100 };

/** The options with the stored place and size, made to fit the displays that there are now. */
export function getInitialWindowParameters(
  displayService: DisplayService,
  options: WindowOptions,
  initialState?: AppWindowState,
): WindowOptions {
  const { workArea } = displayService.getPrimaryDisplay();
  if (!initialState) {
    // Whoever gives a position has looked at the displays; only the shared minimum size may be too large for them.
    if (options.x === undefined) return cutTo(workArea, options);
    const { width = workArea.width, height = workArea.height } = options;
    return { ...options, ...minimumWithin({ width, height }, options) };
  }

  const [x, y] = initialState.position;
  const [width, height] = initialState.size;
  const stored = { x, y, width, height };
  const window = { getBounds: () => stored };
  const display = displayService.getWindowDisplay(window);
  if (!displayService.windowVisibleOnDisplay(display, window)) {
    return { ...cutTo(workArea, options), ...movedInto(workArea, { ...stored, ...fallbackPosition }) };
  }
  // A window may span several displays on purpose.
  const displays = displayService.getDisplays();
  const all = sizeOfAll(displays);
  // Under a panel, the title bar couldn't be reached to move or close the window.
  const showsTitle = displays.some(({ workArea: area }) => y >= area.y && y < area.y + area.height);
  const fits = showsTitle && width <= all.width && height <= all.height;
  return { ...cutTo(display.workArea, options), ...(fits ? stored : movedInto(display.workArea, stored)) };
}

function cutTo(area: Size, options: WindowOptions): WindowOptions {
  const width = options.width && Math.min(options.width, area.width);
  const height = options.height && Math.min(options.height, area.height);
  return { ...options, width, height, ...minimumWithin(area, options) };
}

function minimumWithin(area: Size, { minWidth = 0, minHeight = 0 }: WindowOptions): WindowOptions {
  return { minWidth: Math.min(minWidth, area.width), minHeight: Math.min(minHeight, area.height) };
}

function movedInto(area: Rectangle, bounds: Rectangle): Rectangle {
  const width = Math.min(bounds.width, area.width);
  const height = Math.min(bounds.height, area.height);
  return {
    x: Math.min(Math.max(bounds.x, area.x), area.x + area.width - width),
    y: Math.min(Math.max(bounds.y, area.y), area.y + area.height - height),
    width,
    height,
  };
}

function sizeOfAll(displays: Display[]): Size {
  const span = (start: 'x' | 'y', length: keyof Size) =>
    Math.max(...displays.map(({ workArea }) => workArea[start] + workArea[length])) -
    Math.min(...displays.map(({ workArea }) => workArea[start]));
  return { width: span('x', 'width'), height: span('y', 'height') };
}
