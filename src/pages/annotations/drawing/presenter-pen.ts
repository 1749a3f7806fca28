/*
 * Lets the presenter draw on the overlay with the mouse, choose a colour and clear the screen.
 * `offer` sets it all up: it reveals the button, fills the picker and starts following the cursor.
 * While the pen is off, a timer asks for the cursor position to notice when it reaches the button.
 * Switching, the start of a stroke and colour changes are also sent out through the preloaded API.
 */
import type { AnnotationPreloadedApi } from '#shared/channels/annotation-preloaded-api';
import type { Pen, Surface } from './surface';
import type { DrawingTexts } from './texts';

const colors = ['#e53935', '#fb8c00', '#43a047', '#1e88e5', '#8e24aa'] as const;
const cursorIntervalMs = 80;
const tooltipMs = 5000;

export interface PenControls {
  canvas: HTMLCanvasElement;
  button: HTMLElement;
  picker: HTMLElement;
  tooltip: HTMLElement;
  chosenColor: HTMLElement;
}

/** The presenter's own pen. The overlay takes the mouse while it is on, and otherwise only over its button. */
export class PresenterPen {
  private readonly pen: Pen = { color: colors[0] };
  private isOn = false;
  private takesMouse = false;
  private tooltipHiding?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly api: AnnotationPreloadedApi,
    private readonly windowId: number,
    private readonly parts: PenControls & { surface: Surface; texts: DrawingTexts },
  ) {}

  offer(): void {
    const { button, texts } = this.parts;
    const toggle = button.querySelector('button');
    toggle?.setAttribute('aria-label', texts.pen);
    toggle?.addEventListener('click', () => {
      // Switches first, so that `aria-pressed` gets the new state.
      this.switchTo(!this.isOn);
      toggle.setAttribute('aria-pressed', String(this.isOn));
    });
    button.hidden = false;
    button.classList.add('inactive', 'bounce');
    this.fillPicker();
    this.drawWithMouse();
    this.tell(texts.start);

    // A page that clicks pass through hears nothing of the mouse.
    setInterval(() => this.isOn || this.findCursor(), cursorIntervalMs);
    addEventListener('pointermove', ({ clientX, clientY }) => this.cursorIsAt(clientX, clientY));
  }

  private switchTo(isOn: boolean): void {
    const { button, texts, tooltip } = this.parts;
    this.isOn = isOn;
    button.classList.toggle('inactive', !isOn);
    button.classList.toggle('show-color-picker', isOn);
    if (isOn) this.tell(texts.stop);
    else tooltip.hidden = true;
    this.api.sendTogglePresenter(this.windowId, isOn);
  }

  private async findCursor(): Promise<void> {
    const [cursor, bounds] = await Promise.all([this.api.getCursorScreenPoint(), this.api.getCurrentWindowBounds()]);
    // Both are in screen coordinates, the button's box in page ones: a cursor at 1900 in a window
    // that starts at 1880 is at x 20.
    this.cursorIsAt(cursor.x - bounds.x, cursor.y - bounds.y);
  }

  private cursorIsAt(x: number, y: number): void {
    const { left, right, top, bottom } = this.parts.button.getBoundingClientRect();
    // The right and bottom edges are outside: a button from 10 to 50 takes x 49, not 50.
    const takesMouse = this.isOn || (x >= left && x < right && y >= top && y < bottom);
    // Said again and again over the button: the main process makes a new overlay click-through on its own.
    if (takesMouse !== this.takesMouse || (takesMouse && !this.isOn)) {
      void this.api.setWindowToIgnoreMouseEvents(!takesMouse, { forward: true });
    }
    this.takesMouse = takesMouse;
  }

  private drawWithMouse(): void {
    const { canvas, surface } = this.parts;
    canvas.addEventListener('pointerdown', ({ clientX, clientY }) => {
      if (!this.isOn) return;
      // Leaves a dot and sets `tip`, which tells the move listener below that a stroke is under
      // way.
      surface.drawTo(this.pen, [clientX, clientY]);
      this.api.sendPresenterStartedAnnotating(this.windowId);
    });
    // Listens on the window rather than the canvas, so a stroke also goes on and ends over the
    // picker or the button.
    addEventListener(
      'pointermove',
      ({ clientX, clientY }) => this.pen.tip && surface.drawTo(this.pen, [clientX, clientY]),
    );
    addEventListener('pointerup', () => (this.pen.tip = undefined));
  }

  private fillPicker(): void {
    const { picker, chosenColor, surface, texts } = this.parts;
    const addButton = (className: string, onClick: () => void) =>
      picker.appendChild(Object.assign(document.createElement('button'), { className, onclick: onClick }));
    // Reads `swatches`, which is declared after it, so it may run only once they are made: from a
    // click, or at the end of this method.
    const showChoice = () => {
      chosenColor.style.background = this.pen.color;
      for (const [index, swatch] of swatches.entries()) swatch.ariaPressed = String(colors[index] === this.pen.color);
    };
    const swatches = colors.map((color, index) => {
      const swatch = addButton('swatch', () => {
        this.pen.color = color;
        showChoice();
        this.api.sendPresenterColorUpdated(this.windowId, color);
      });
      swatch.style.background = color;
      swatch.ariaLabel = `${texts.colors} ${index + 1}`;
      return swatch;
    });
    // Without a pen, `erase` takes the attendees' lines too.
    addButton('clear', () => surface.erase()).textContent = texts.clear;
    picker.ariaLabel = texts.colors;
    showChoice();
  }

  private tell(text: string): void {
    const { tooltip } = this.parts;
    tooltip.textContent = text;
    tooltip.hidden = false;
    // If the start text shows at 0 s and the pen goes on at 4 s, the first timer would hide the
    // stop text at 5 s; cleared, it lets the text stay until 9 s.
    clearTimeout(this.tooltipHiding);
    this.tooltipHiding = setTimeout(() => (tooltip.hidden = true), tooltipMs);
  }
}
