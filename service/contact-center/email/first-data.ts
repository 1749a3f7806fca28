/*
 * Creates the mailroom and fills it with e-mails that one agent has suspended, so that there is
 * something to list and resume from the start. They are added and suspended through the mailroom's
 * own methods but never queued. All times count from the moment of creation.
 */
import { SuspendedBy } from '#shared/contact-center/email';
import type { Center } from '../center/center';
import type { Letter } from './mail';
import { Mailroom } from './mailroom';

const daysFromNow = (days: number) => new Date(Date.now() + days * 86_400_000);

/**
 * A negative number of days lies in the past: -1 was due yesterday.
 */
const putAside: [Omit<Letter, 'format' | 'files'>, SuspendedBy, dueInDays: number][] = [
  [
    {
      from: { name: 'Owen Farrell', address: 'owen@farrell-fleet.example' },
      isBcc: true,
      subject: 'We have moved',
      body: 'Dear partners,\n\nletters reach us at 12 Quay Street now.\n\nOwen',
    },
    SuspendedBy.User,
    10,
  ],
  [
    {
      from: { name: 'Henrik Aalto', address: 'henrik@aalto-marine.example' },
      subject: 'Moving our main number',
      body: 'Hello,\n\nour former carrier has released the number now. When can you move it?\n\nHenrik',
    },
    SuspendedBy.User,
    3,
  ],
  [
    {
      from: { name: 'Priya Raman', address: 'priya@ramanlaw.example' },
      subject: 'Replacement headset not delivered',
      body: 'Good morning,\n\nthe headset that you sent last week has not arrived. Is there a tracking number?\n\nPriya Raman',
    },
    SuspendedBy.System,
    -1,
  ],
];

/** `agent` has three e-mails put aside: one is overdue, and one came as Bcc. */
export function createMailroom(center: Center): Mailroom {
  const mailroom = new Mailroom(center);
  const [queue] = mailroom.queues;
  const agent = center.agentOf('agent');
  // Without an e-mail queue or this agent, the mailroom starts empty.
  if (!queue || !agent) return mailroom;
  for (const [letter, by, dueInDays] of putAside) {
    const mail = mailroom.add({ ...letter, format: 'text', files: [] }, queue, daysFromNow(-4));
    // Sent four days ago and suspended three days ago, so even the due date of -1 comes after
    // both.
    mailroom.suspend(mail, agent, by, daysFromNow(dueInDays), daysFromNow(-3));
  }
  return mailroom;
}
