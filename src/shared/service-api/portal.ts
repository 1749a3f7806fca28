/** The types of the messages between the portal's pages and the application that embeds them. */
export const PortalMessages = {
  /** To the page, which then says again that it is ready. */
  Hello: 'hello',
  /** From every page, once it has loaded. */
  Ready: 'ready',
  /** To the page, after `Ready`: the user's name. */
  User: 'user',
  /** From the page: a text to show beside the title. */
  Note: 'note',
} as const;
