import type { StrellToastContent, StrellToastOptions } from '#pages/kit/toast';

const kinds = { default: 'default', blue: 'accented', orange: 'warning', red: 'dangerous' } as const;

export type ToastAction = NonNullable<StrellToastContent['action']>;

export function toToastContent(toast: { content: string; action?: ToastAction }): StrellToastContent {
  return { text: toast.content, action: toast.action };
}

export function toToastOptions(toast: { type?: keyof typeof kinds; ttl?: number }): StrellToastOptions {
  return { kind: kinds[toast.type ?? 'default'], timeout: toast.ttl };
}
