/*
 * Turns the records that attendees send into lines on the shared surface, with a name label beside
 * the pen. Each record is checked against its schema before use, and one that fails changes
 * nothing. An id seen for the first time in a stroke gets an annotator on the spot, so drawing
 * needn't wait for a name or colour. The annotator object is itself the pen, and the surface tells
 * whose line is whose by that object.
 */
import * as v from 'valibot';
import { type AnnotatorId, annotatorSchema, strokeSchema } from '#shared/meetings/drawing';
import type { Pen, Surface } from './surface';

/** The overlay leaves the display's first row and column free. */
const overlayInset = 1;
const defaultColor = '#e53935';
const labelOffset = 12;

interface Annotator extends Pen {
  label: HTMLElement;
  hiding?: ReturnType<typeof setTimeout>;
}

/** The attendees who draw, each with a pen and a label that follows it. What they send comes from a remote page. */
export class Annotators {
  showsNames = true;
  hideNameAfterMs = 3000;
  private readonly all = new Map<AnnotatorId, Annotator>();

  constructor(
    private readonly surface: Surface,
    private readonly ignored: (record: unknown) => void,
  ) {}

  /** Adds an annotator, or changes what the record names. */
  update(record: unknown): void {
    if (!v.is(annotatorSchema, record)) {
      this.ignored(record);
      return;
    }
    const annotator = this.annotator(record.id);
    // A colour the browser can't parse is skipped and the former one stays. Lines already drawn
    // keep theirs, as each segment holds its own.
    if (record.color && CSS.supports('color', record.color)) annotator.color = record.color;
    if (record.name) annotator.label.textContent = record.name;
  }

  draw(record: unknown): void {
    if (!v.is(strokeSchema, record)) {
      this.ignored(record);
      return;
    }
    const annotator = this.annotator(record.id);
    // Without a tip the next point starts a new line, as a dot, instead of being joined to the
    // last stroke.
    if (!record.continues) annotator.tip = undefined;
    for (const [x, y] of record.points) {
      // An x of 0.5 with a physicalWidth of 1920 gives 0.5 * 1920 - 1 = 959.
      this.surface.drawTo(annotator, [
        x * record.physicalWidth - overlayInset,
        y * record.physicalHeight - overlayInset,
      ]);
    }
    this.showName(annotator);
  }

  remove(record: unknown): void {
    const annotator = v.is(annotatorSchema, record) && this.all.get(record.id);
    if (!annotator) return;
    this.all.delete(record.id);
    annotator.label.remove();
    this.surface.erase(annotator);
  }

  /**
   * The annotators stay in the map, so names and colours outlast a cleared screen.
   */
  liftPens(): void {
    for (const annotator of this.all.values()) {
      annotator.tip = undefined;
      annotator.label.remove();
    }
  }

  private annotator(id: AnnotatorId): Annotator {
    const annotator = this.all.get(id) ?? {
      color: defaultColor,
      label: Object.assign(document.createElement('div'), { className: 'name-label' }),
    };
    this.all.set(id, annotator);
    return annotator;
  }

  private showName(annotator: Annotator): void {
    const { label, tip, color } = annotator;
    if (!this.showsNames || !tip || !label.textContent) return;
    Object.assign(label.style, {
      left: `${tip[0] + labelOffset}px`,
      top: `${tip[1] + labelOffset}px`,
      borderColor: color,
    });
    document.body.append(label);
    // Each stroke restarts the countdown; otherwise the timer of an earlier one would take the
    // label away too soon.
    clearTimeout(annotator.hiding);
    annotator.hiding = setTimeout(() => label.remove(), this.hideNameAfterMs);
  }
}
