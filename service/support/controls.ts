/*
 * Defines the controls that show what the inbox has received and that ask an account's application
 * for its logs.
 */
import { accountControl, control } from '../controls/control';
import { choice, count } from '../controls/fields';
import { receivers } from './inbox';

export const supportControls = {
  received: control(
    {
      title: 'Received',
      description: 'Shows the latest telemetry, log records, analytics calls and log archives, one a line.',
      action: 'Show',
      fields: {
        by: choice('By', ['all', ...receivers]),
        count: count('How many', 30, 5000),
        as: choice('As', ['summary', 'json']),
      },
    },
    ({ by, count, as }, { inbox }) => {
      // Filtering comes before cutting, so a count of 30 for "otlp" gives the last 30 of that
      // receiver, however many others came later. The newest line is at the bottom.
      const lines = inbox.items
        .filter(({ receiver }) => by === 'all' || receiver === by)
        .slice(-count)
        .map((item) => (as === 'json' ? JSON.stringify(item) : `${item.receiver}: ${item.summary}`));
      return { message: lines.join('\n') || 'Nothing has arrived.' };
    },
  ),

  'request-logs': accountControl(
    {
      title: 'Request the logs',
      description: 'Asks the application to upload its logs, as support would.',
      action: 'Request',
      fields: {},
    },
    (_values, account) => {
      // This only sends the request; an uploaded archive shows up separately, as a "log-upload"
      // item in the inbox.
      account.push({ type: 'log.detailed.request' });
      return { message: 'Asked for the logs.' };
    },
  ),
};
