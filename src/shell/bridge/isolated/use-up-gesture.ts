/** What the main process does here in a user's name must give the page no leave, such as to fill the screen. */
export function useUpGesture(): void {
  try {
    // In an SVG document, `createElement` makes no input.
    (document.createElementNS('http://www.w3.org/1999/xhtml', 'input') as HTMLInputElement).showPicker();
  } catch {
    // There is none left.
  }
}
