/** What the main process does here in a user's name must give the page no leave, such as to fill the screen. */
export function useUpGesture(): void {
  try {
    document.createElement('input').showPicker();
  } catch {
    // There is none left.
  }
}
