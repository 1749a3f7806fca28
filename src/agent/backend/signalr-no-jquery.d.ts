/**
 * Declares the parts of the SignalR client that the hub connection uses. It holds types only, so a
 * member added here must really exist in the library.
 */
declare module 'signalr-no-jquery' {
  // It has no then, so await would not wait for it; SignalRManager wraps it in a Promise.
  interface Deferred {
    done(onSuccess: () => void): Deferred;
    fail(onFailure: (error: unknown) => void): Deferred;
  }

  export interface HubProxy {
    on(event: string, handler: (...args: unknown[]) => void): void;
    /** Throws while the connection is not open. */
    invoke(method: string, ...args: unknown[]): Deferred;
  }

  export interface HubConnection {
    /**
     * The replaced webSockets abort builds its address from these fields, with empty text for a
     * missing token or data.
     */
    url: string;
    clientProtocol: string;
    token?: string;
    data?: string;
    createHubProxy(name: string): HubProxy;
    start(options: { transport: string[] }): Deferred;
    stop(isAsync?: boolean, notifyServer?: boolean): void;
    received(listener: () => void): void;
    error(listener: () => void): void;
    reconnecting(listener: () => void): void;
    reconnected(listener: () => void): void;
    disconnected(listener: () => void): void;
  }

  export function hubConnection(url: string): HubConnection;

  export const signalR: {
    /** Of every connection. */
    fn: { reconnectDelay: number };
    transports: { webSockets: { abort(connection: HubConnection): void } };
  };
}
