export const ThreadCloseHandshake = {
  Initiate: 'close-handshake:initiate',
  Confirm: 'close-handshake:confirm',
} as const;

export interface NetworkEvent {
  interfaceName: string;
  isConnected: boolean;
}

export type NetworkThreadMessage =
  | { type: 'network-event'; value: NetworkEvent }
  | { type: (typeof ThreadCloseHandshake)[keyof typeof ThreadCloseHandshake] };
