import type { ToastAction } from '../toasts/toast-converters';

export interface ToastNotification {
  id: string;
  type?: 'default' | 'blue' | 'orange' | 'red';
  /** A function is asked again when the language changes. */
  content: string | (() => string);
  /** Milliseconds. */
  ttl?: number;
  action?: ToastAction;
  /** Runs after the toast was removed. */
  closeAction?: () => void;
}
