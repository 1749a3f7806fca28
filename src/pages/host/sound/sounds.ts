/**
 * Creates audio elements by sound name, and stops them by pausing and rewinding, so that the next
 * play begins at the start.
 */
export function createAudioElement(name: string): HTMLAudioElement {
  return new Audio(`/assets/sounds/${encodeURIComponent(name)}`);
}

export function stopAudioElement(element: HTMLAudioElement): void {
  element.pause();
  element.currentTime = 0;
}
