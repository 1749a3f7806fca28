/*
 * Translates the application's toasts into the content and options of the toast component.
 */
import type { StrellToastContent, StrellToastOptions } from '#pages/kit/toast';

const kinds = { default: 'default', blue: 'accented', orange: 'warning', red: 'dangerous' } as const;

export type ToastAction = NonNullable<StrellToastContent['action']>;

/**
 * A function is called anew at each conversion, so its text can follow the language.
 */
export const textOfToast = ({ content }: { content: string | (() => string) }): string =>
  typeof content === 'string' ? content : content();

export function toToastContent(toast: { content: string | (() => string); action?: ToastAction }): StrellToastContent {
  return { text: textOfToast(toast), action: toast.action };
}

/**
 * Without a type, the kind is `default`; without a `ttl`, the timeout stays undefined.
 */
export function toToastOptions(toast: { type?: keyof typeof kinds; ttl?: number }): StrellToastOptions {
  return { kind: kinds[toast.type ?? 'default'], timeout: toast.ttl };
}
