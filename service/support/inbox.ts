export const receivers = ['app-insights', 'otlp', 'analytics', 'log-upload'] as const;

export interface Received {
  receiver: (typeof receivers)[number];
  /** One line for a person. */
  summary: string;
  record: unknown;
}

const limit = 5000;

/** The latest that the receivers have got, oldest first. */
export class Inbox {
  readonly items: Received[] = [];

  add(item: Received): void {
    if (this.items.push(item) > limit) this.items.shift();
  }
}
