const disc = 'M6 0a6 6 0 1 0 0 12A6 6 0 0 0 6 0Z';

const look = (colour: string, cut: string) => ({ colour: `var(--presence-${colour})`, shape: disc + cut });

/** Each state has a shape of its own, cut out of a disc on a grid of 12: colour alone does not tell them apart. */
export const presenceLooks = {
  online: look('online', 'M2.6 6.4l1-1 1.6 1.6 3.2-3.2 1 1L5.2 9Z'),
  away: look('away', 'M5.2 2.5h1.5v3.3l2 1.4-.9 1.2-2.6-1.8Z'),
  busy: look('busy', ''),
  'do-not-disturb': look('busy', 'M2.5 5h7v2h-7Z'),
  offline: look('offline', 'M6 2a4 4 0 1 0 0 8 4 4 0 0 0 0-8Z'),
};

export type StrellPresenceState = keyof typeof presenceLooks;
