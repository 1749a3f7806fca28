import { Injectable } from '@angular/core';

export const fakeableSessionStates = ['locked', 'active', 'idle'] as const;

/** What plugins or automation want reported in place of the machine's own state. */
@Injectable({ providedIn: 'root' })
export class FakedSystemState {
  /** 0: not faked. */
  awaySeconds = 0;
  sessionState?: (typeof fakeableSessionStates)[number];
}
