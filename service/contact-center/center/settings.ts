import { AgentAvailability } from '#shared/contact-center/agent-state';

export const initialSettings = {
  version: '8.6.2.0',
  autoAvailable: false,
  notSetSeconds: 120,
  wrapUpSeconds: 60,
  /** After which a client that has given its connection up opens a new one. */
  reconnectMs: 5000,
  /** For how long a cut connection can be taken up again, with what it missed. */
  disconnectSeconds: 30,
  /** How many of the next sign-ins fail as if their access token were bad. */
  refusedSignIns: 0,
  phonebookEntries: 24,
};

export const podId = 7;

export const activities: Record<string, AgentAvailability> = {
  Lunch: AgentAvailability.NotAvailable,
  'Team meeting': AgentAvailability.NotAvailable,
  Training: AgentAvailability.NotAvailable,
  'Back office': AgentAvailability.AnsweringCalls,
};
