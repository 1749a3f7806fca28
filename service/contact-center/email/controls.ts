/*
 * Puts a customer's e-mail into the first e-mail queue on request. The form becomes a letter, with
 * generated attachments and, if the body is empty, a sample body in the chosen format. The
 * mailroom first stores the letter and then queues it.
 */
import type { EmailAddress } from '#shared/contact-center/email';
import { control } from '../../controls/control';
import { anything, choice, count, text } from '../../controls/fields';
import { Refusal } from '../../http/refusal';
import { attachedMessage, sampleBodies, sampleFile } from './samples';

function senderIn(from: string): EmailAddress {
  // Splits "Name <address>" and drops the spaces before the bracket. Without a match, both parts
  // are undefined.
  const [, name, address] = /^(.*?)\s*<([^<>]+)>$/s.exec(from) ?? [];
  if (address) return { name, address };
  // Text without brackets counts as an address if it has an @, otherwise as a name, which gets a
  // fixed address.
  return from.includes('@') ? { address: from } : { name: from, address: 'customer@ridgeway.example' };
}

export const emailControls = {
  'queue-email': control(
    {
      title: 'E-mail for a queue',
      description: 'It waits in the e-mail queue until an agent is available.',
      action: 'Send',
      fields: {
        subject: text('Subject', 'A question about invoice 20-4821', anything),
        from: text('From', 'Maya Castellanos <maya@ridgeway.example>'),
        body: text('Body (empty: a sample)', '', anything),
        format: choice('Format', ['html', 'text']),
        attachments: count('Attachments', 0, 50, 0),
        nameless: count('Attached messages, which have no name', 0, 50, 0),
      },
    },
    ({ subject, from, body, format, attachments, nameless }, { contactCenter: { mailroom } }) => {
      const [queue] = mailroom.queues;
      if (!queue) throw new Refusal(409, 'The center has no e-mail queue just now.');
      const files = Array.from({ length: attachments }, (_, index) => sampleFile(index));
      for (let left = nameless; left > 0; left--) files.push(attachedMessage());
      const letter = { subject, from: senderIn(from), format, body: body || sampleBodies[format], files };
      const mail = mailroom.add(letter, queue);
      // Adding alone gives the e-mail no interaction, so no agent would be offered it.
      mailroom.enqueue(mail);
      return { message: `The e-mail waits in ${queue.name}.`, id: mail.id };
    },
  ),
};
