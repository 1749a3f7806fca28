import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { AllTrueAwaiter } from '../../common/all-true-awaiter';

/** Lets plugins hold back the navigation that follows a sign-in until they are ready. */
@Injectable({ providedIn: 'root' })
export class AppLoadingStateService {
  private readonly awaiter = new AllTrueAwaiter();

  readonly appReady$ = this.awaiter.allTrue$;

  registerWaiting(isReady$: Observable<boolean>): void {
    this.awaiter.register(isReady$);
  }
}
