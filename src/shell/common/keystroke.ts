export interface Modifiers {
  ctrlKey: boolean;
  altKey: boolean;
  shiftKey: boolean;
  metaKey: boolean;
}

/** The one spelling of a key with its modifiers, such as "Ctrl+Shift+D" or "Alt+ArrowLeft". */
export function keystroke({ ctrlKey, altKey, shiftKey, metaKey }: Modifiers, key: string): string {
  return [ctrlKey && 'Ctrl', altKey && 'Alt', shiftKey && 'Shift', metaKey && 'Meta', key].filter(Boolean).join('+');
}
