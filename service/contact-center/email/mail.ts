/*
 * Describes the e-mails, files and drafts that the mailroom keeps, and builds new drafts. A Letter
 * becomes a Mail when it gets an id, a time and a queue, and a Draft can point back to the Mail
 * that it answers or forwards.
 */
import { randomUUID } from 'node:crypto';
import type { EmailAddress, SuspendedBy } from '#shared/contact-center/email';
import { escapeMarkup } from '../../pages/html';
import type { Agent } from '../center/agent';
import type { Interaction } from '../center/interaction';
import type { Queue } from '../center/queue';

export const ownAddress: EmailAddress = { name: 'Halden Support', address: 'support@halden.example' };

export interface StoredFile {
  readonly id: string;
  /**
   * Can be missing, as with an attached message.
   */
  readonly name?: string;
  readonly type: string;
  readonly size: number;
  /** None until it is uploaded. */
  content?: Buffer;
}

export function storedFile(name: string | undefined, type: string, content: Buffer): StoredFile {
  return { id: randomUUID(), name, type, size: content.length, content };
}

/** What a customer wrote. */
export interface Letter {
  from: EmailAddress;
  isBcc?: boolean;
  subject: string;
  format: 'html' | 'text';
  body: string;
  files: StoredFile[];
}

export interface Mail extends Letter {
  readonly id: string;
  readonly sentAt: Date;
  queue: Queue;
  priority?: string;
  /** None while it is suspended, and once it is archived. */
  interaction?: Interaction;
  /**
   * Belongs to the latest offer; each new offer replaces it.
   */
  bindingId?: string;
  suspension?: { agent: Agent; by: SuspendedBy; at: Date; dueAt: Date };
  /**
   * The time is in milliseconds, to be compared with Date.now().
   */
  handedOn?: { by: Agent; at: number };
}

export interface Draft {
  readonly id: string;
  readonly kind: 'reply' | 'forward' | 'new';
  readonly agent: Agent;
  readonly mail?: Mail;
  to: EmailAddress[];
  cc: EmailAddress[];
  bcc: EmailAddress[];
  subject: string;
  htmlBody: string;
  files: StoredFile[];
}

function quoted({ from, sentAt, format, body }: Mail): string {
  // Escaping comes before the line breaks are turned into tags, or those tags would be escaped
  // too. A body in HTML is quoted as it stands.
  const original = format === 'html' ? body : escapeMarkup(body).replace(/\r?\n/g, '<br>');
  const when = sentAt.toLocaleString('en-US', { dateStyle: 'medium', timeStyle: 'short' });
  return `<p></p><p></p><p>On ${when}, ${escapeMarkup(from.name ?? from.address)} wrote:</p>
<blockquote style="margin: 8px 0; padding-left: 12px; border-left: 2px solid #c8ccd4">${original}</blockquote>`;
}

/**
 * Only a reply has a recipient from the start, and only a forward takes the attachments along.
 * Their list is copied, so removing one from the draft leaves the e-mail's list alone; the files
 * themselves are shared. "Invoice" becomes "Re: Invoice" or "FW: Invoice".
 */
export function createDraft(kind: Draft['kind'], agent: Agent, mail?: Mail): Draft {
  return {
    id: randomUUID(),
    kind,
    agent,
    mail,
    to: mail && kind === 'reply' ? [mail.from] : [],
    cc: [],
    bcc: [],
    subject: mail ? `${kind === 'reply' ? 'Re' : 'FW'}: ${mail.subject}` : '',
    htmlBody: mail ? quoted(mail) : '',
    files: mail && kind === 'forward' ? [...mail.files] : [],
  };
}
