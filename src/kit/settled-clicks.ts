const settlingMs = 500;

/**
 * A button that has appeared or moved takes no click for a moment, which was meant for what stood there before.
 * @param from The edge of its window that stays where it is when the window grows.
 * @returns What ends it.
 */
export function takeSettledClicks(button: HTMLElement, from: 'top' | 'bottom' = 'top'): () => void {
  const placeOf = ({ x, y, bottom }: DOMRect) => `${x} ${from === 'top' ? y : innerHeight - bottom}`;
  let place = placeOf(button.getBoundingClientRect());
  const settling = button.animate({ pointerEvents: ['none', 'none'] }, settlingMs);
  let frame = requestAnimationFrame(function look() {
    const now = placeOf(button.getBoundingClientRect());
    if (now !== place) {
      settling.currentTime = 0;
      settling.play();
    }
    place = now;
    frame = requestAnimationFrame(look);
  });
  return () => cancelAnimationFrame(frame);
}
