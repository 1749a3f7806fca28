const settlingMs = 500;

/**
 * A button that has appeared or moved takes no click for a moment, which was meant for what stood there before.
 * @param from The edge of its window that stays where it is when the window grows.
 * @returns What ends it.
 */
export function takeSettledClicks(button: HTMLElement, from: 'top' | 'bottom' = 'top'): () => void {
  const look = () => {
    const { x, y, bottom, height } = button.getBoundingClientRect();
    return { x, y: from === 'top' ? y : innerHeight - bottom, height };
  };
  let place = look();
  const settling = button.animate({ pointerEvents: ['none', 'none'] }, settlingMs);
  let frame = requestAnimationFrame(function follow() {
    const now = look();
    // After a smaller move, as by a line, a click still meets the button at which it was aimed.
    if (Math.hypot(now.x - place.x, now.y - place.y) > now.height / 2) {
      settling.currentTime = 0;
      settling.play();
    }
    place = now;
    frame = requestAnimationFrame(follow);
  });
  return () => cancelAnimationFrame(frame);
}
