// What an embedded client and the client host post to each other's windows.

/** Tells these messages from all others that a window gets. */
export const sdkProtocol = 'kessa-sdk/1';

export type ClientMethod =
  /** The client has something to show. */
  | 'frame.ready'
  | 'authentication.getToken'
  | `logging.${'system' | 'error' | 'warn' | 'info' | 'debug'}`
  | 'i18n.language$'
  | 'toast.show'
  | 'toast.hide'
  | 'toast.closedToasts$'
  | 'featureFlags.getSetFor'
  | 'notification.playSound'
  | 'context.pushDataTo'
  | 'context.subscribeTo';

export interface ClientRequest {
  protocol: typeof sdkProtocol;
  id: string;
  method: ClientMethod;
  args: unknown[];
}

/** One for a call; one for each value of a stream, until the client asks for the same stream again. */
export type HostAnswer = { protocol: typeof sdkProtocol; id: string } & ({ value: unknown } | { failed: true });
