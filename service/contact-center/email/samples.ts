/*
 * Supplies made-up content for the mailroom: e-mail bodies, attachments and an agent's templates.
 * Bodies are constants, while files and templates are built anew on each call, so a caller may
 * change what it gets. File contents follow from the index alone, which keeps sizes and names the
 * same from run to run.
 */
import type { EmailTemplate } from '#shared/contact-center/email';
import type { Agent } from '../center/agent';
import { type StoredFile, storedFile } from './mail';

/**
 * Inlined as a data URI, so that the signature's picture shows without a further request. `btoa`
 * takes Latin-1 only, so the SVG must stay within it.
 */
const logo = `data:image/svg+xml;base64,${btoa('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><circle cx="16" cy="16" r="15" fill="#1f7a5c"/><path d="M8 21l6-11 4 7 2-3 4 7z" fill="#fff"/></svg>')}`;

export const sampleBodies = {
  html: `<p>Hello,</p><p></p>
<p>our December invoice lists <b>12 seats</b>, but we went down to 10 in November. Could you check these two lines?</p>
<table cellpadding="6" style="margin: 12px 0; border-collapse: collapse; border: 1px solid #d5d9e0">
<tr bgcolor="#f1f3f7"><th align="left">Item</th><th>Billed</th><th>Expected</th></tr>
<tr><td>Desk phone seats</td><td align="center">12</td><td align="center">10</td></tr>
<tr><td>Meeting add-on</td><td align="center">12</td><td align="center">10</td></tr></table>
<p>Thank you!</p><p></p>
<table><tr><td><img src="${logo}" width="32" height="32" alt=""></td>
<td style="padding-left: 8px"><b>Accounts payable</b><br><a href="https://ridgeway.example">Ridgeway Outfitters</a></td></tr></table>
<blockquote style="margin: 12px 0; padding-left: 12px; border-left: 2px solid #c8ccd4; color: #5b6270">
<p>Your invoice 20-4821 for December is ready.</p></blockquote>`,
  text: `Hello,

our December invoice lists 12 seats, but we went down to 10 in November.
Please send the corrected one to <accounts@ridgeway.example>.

Thank you!`,
};

/** From the third on, names repeat, as they do in real e-mails. */
export function sampleFile(index: number): StoredFile {
  // Even indexes give the CSV file, odd ones the text file: index 2 is `seats.csv` again.
  const [name, type] = [
    ['seats.csv', 'text/csv'],
    ['order confirmation.txt', 'text/plain'],
  ][index % 2] as [string, string];
  // The size grows with the index. The repeated line has 12 bytes, so index 0 gives 13 + 150 × 12
  // = 1813 bytes and index 1 gives 13 + 300 × 12 = 3613.
  return storedFile(name, type, Buffer.from(`Attachment ${index + 1}\n${'seats,12,10\n'.repeat(150 * (index + 1))}`));
}

/**
 * An e-mail attached to an e-mail, passed on without a file name. The empty line between the CRLFs
 * ends its headers.
 */
export const attachedMessage = () =>
  storedFile(undefined, 'message/rfc822', Buffer.from('Subject: Your seats\r\n\r\nThere are ten of them.\r\n'));

/**
 * The signature is filled in with the agent's name and job title at the time of the call; the
 * content templates are the same for everybody.
 */
export function templatesOf({ person }: Agent): (EmailTemplate & { content: string })[] {
  return [
    {
      id: '11',
      name: 'We are looking into it',
      templateType: 'Content',
      content: '<p>Thank you for writing to us. We are looking into it, and you will hear from us by tomorrow.</p>',
    },
    {
      id: '12',
      name: 'Credit note',
      templateType: 'Content',
      content:
        '<p>You are right, and we are sorry. What happens next:</p><ol><li>We issue a credit note today.</li><li>It is set against your next invoice.</li></ol>',
    },
    {
      id: '21',
      name: 'Standard signature',
      templateType: 'Signature',
      content: `<p>Kind regards,</p><p><b>${person.displayName}</b><br><span style="color: #5b6270">${person.jobTitle}, Halden</span></p>`,
    },
  ];
}
