/*
 * Holds what the modules around the Citrix kit share: one log with a common prefix, the types of
 * the kit's calls, connections and events, and a helper that turns a call with two callbacks into
 * a promise.
 */
import { createGlueLog } from '../glue-log';

export const log = createGlueLog('[Citrix]');

export type Success<Value> = (value: Value) => void;
export type Failure = (error: unknown) => void;

export interface CitrixEvent {
  event: string;
  version?: Record<'type_script' | 'webrpc' | 'receiver' | 'webrtc_codecs', string>;
  reason?: unknown;
  msg?: string;
}

export interface KitConnection {
  oid: unknown;
  iceConnectionState: string;
  /**
   * A sender's dtmf may be missing or null, so test it before use.
   */
  getSenders(): { dtmf?: object | null }[];
  close(): void;
}

/** What the glue relies on of the vendor's kit. */
export interface CitrixKit {
  setVMEventCallback(callback: (event: CitrixEvent) => void): void;
  isFeatureOn(name: 'webrtc1.0'): boolean;
  CitrixPeerConnection: { new (configuration: object): KitConnection; prototype: KitConnection };
  createMediaStream(...args: unknown[]): MediaStream;
  enumerateDevices(): Promise<MediaDeviceInfo[]>;
  getUserMedia(constraints: object, success: Success<MediaStream>, failure: Failure): Promise<MediaStream> | undefined;
  getDisplayMedia(constraints: object): Promise<MediaStream>;
}

/** The kit answers through its callbacks, through a promise, or through both: the first answer counts. */
export function firstAnswer<Value>(call: (success: Success<Value>, failure: Failure) => unknown): Promise<Value> {
  // A promise settles once, so a second answer changes nothing. If the call itself throws, the
  // promise rejects.
  return new Promise((resolve, reject) => {
    const returned = call(resolve, reject) as Partial<PromiseLike<Value>> | undefined;
    // Passes over undefined and any result without a then; the callbacks must answer in that case.
    returned?.then?.(resolve, reject);
  });
}
