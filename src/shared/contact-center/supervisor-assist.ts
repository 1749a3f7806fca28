/** The types of the messages between the assist page and the application that embeds it. */
export const AssistMessages = {
  /** To the page, which then says again that it is ready. */
  Hello: 'hello',
  /** From the page, once it has loaded. */
  Ready: 'ready',
  /** To the page: `{ token }`. */
  SupervisorParams: 'supervisorParams',
  /** To the page: the id of the call to show from now on. The first one is `callId` in its address. */
  CallIdUpdated: 'callIdUpdated',
} as const;
