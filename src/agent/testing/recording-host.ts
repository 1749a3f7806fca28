/*
 * Makes a test double of the idle interop object: each observable member becomes a new subject,
 * and each other one a mock that still runs the idle function until a test replaces it.
 */
import { isObservable, type Observable, Subject } from 'rxjs';
import { type Mock, vi } from 'vitest';
import { type HostFeature, idleInterop, type KessaInteropService } from '../state';

export type RecordingHost = {
  [Name in keyof KessaInteropService]: KessaInteropService[Name] extends Observable<infer Value>
    ? Subject<Value>
    : KessaInteropService[Name] extends (...args: infer Args) => infer Result
      ? Mock<(...args: Args) => Result>
      : never;
};

/** An interop object whose streams a test emits on, and whose methods remember their calls. */
export function createRecordingHost(features: HostFeature[] = []): RecordingHost {
  const members = Object.entries(idleInterop).map(([name, member]) => [
    name,
    isObservable(member) ? new Subject() : vi.fn(member),
  ]);
  const host: RecordingHost = Object.fromEntries(members);
  // Only the names passed in count as on; with the default empty list, every feature is off.
  host.isFeatureEnabled.mockImplementation((name) => features.includes(name));
  return host;
}
