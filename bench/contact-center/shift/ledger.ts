import type { CenterReport } from '../../../service/contact-center/controls';

interface Entry {
  id: string;
  text: string;
  /** A failure was told meanwhile, so it need not be at the service. */
  isInDoubt?: boolean;
}

/** What the screen took as saved, to be held against what the service has. */
export class Ledger {
  readonly classifications: Entry[] = [];
  readonly lines: Entry[] = [];
  readonly replies: Entry[] = [];

  get entries(): Entry[] {
    return [...this.classifications, ...this.lines, ...this.replies];
  }

  /** What is missing at the service, or there more than once, or not from this agent. Each text is unique. */
  differences({ classifications, chats, email }: CenterReport): string[] {
    const held = {
      classifications: classifications.map(({ id, disposition }) => ({ id, text: disposition.notes ?? '' })),
      lines: chats.flatMap(({ id, fromAgent }) =>
        fromAgent.flatMap(({ type, content }) => (type === 'NORMAL' ? { id, text: content } : [])),
      ),
      replies: email.outbox.map(({ mailId = '', htmlBody }) => ({
        id: mailId,
        text: /^<p[^>]*>(.*?)<\/p>/.exec(htmlBody)?.[1] ?? htmlBody,
      })),
    };
    return (['classifications', 'lines', 'replies'] as const).flatMap((kind) => {
      const count = (entries: Entry[], { id, text }: Entry) =>
        entries.filter((entry) => entry.id === id && entry.text === text).length;
      const shown = this[kind].flatMap((entry) => {
        const copies = count(held[kind], entry);
        return copies === 1 || (copies === 0 && entry.isInDoubt) ? [] : `${kind}: ${copies} times "${entry.text}"`;
      });
      const foreign = held[kind].filter((entry) => count(this[kind], entry) === 0);
      return [...shown, ...foreign.map(({ text }) => `${kind}: "${text}" is not from the screen`)];
    });
  }
}
