import type { ToastAction } from '../../plugins/helpers/toast-converters';

export interface ToastNotification {
  id: string;
  type?: 'default' | 'blue' | 'orange' | 'red';
  content: string;
  /** Milliseconds. */
  ttl?: number;
  action?: ToastAction;
  /** Runs after the toast was removed. */
  closeAction?: () => void;
}
