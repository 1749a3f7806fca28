/*
 * Decides whether the tour is due, supplies its content and announces its end. The decision
 * reaches subscribers through `shouldBeShown$`, which also stores it for the guard to read
 * synchronously.
 */
import { Injectable, inject } from '@angular/core';
import { defer, of, Subject, tap } from 'rxjs';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { StorageService } from '../storage/storage-service';
import { createTourSteps, type TourStep } from './tour-steps';

const completedKey = 'welcomeTourCompleted';

/** The tour is for a new user: one who has neither closed it nor chosen how to make calls. */
@Injectable({ providedIn: 'root' })
export class WelcomeTourService {
  private readonly configuration = inject(ConfigurationGateway);
  private readonly core = inject(CoreGateway);
  private readonly storage = inject(StorageService);
  private readonly finished = new Subject<void>();

  /** What `shouldBeShown$` last gave. */
  shouldBeShown = false;

  /**
   * `defer` reads the storage at each subscription, not once at construction. A completed tour
   * gives a single false; otherwise the value follows the call mode.
   */
  readonly shouldBeShown$ = defer(() =>
    this.storage.get(completedKey) ? of(false) : this.core.isUnknownCallMode$,
  ).pipe(tap((shouldBeShown) => (this.shouldBeShown = shouldBeShown)));
  readonly tourFinished$ = this.finished.asObservable();

  get productName(): string {
    const { welcomeTourName, productName } = this.configuration.productInformation;
    // `||` also passes over an empty tour name.
    return welcomeTourName || productName;
  }

  get showFooterLogo(): boolean {
    return this.configuration.showAdditionalLogos;
  }

  /**
   * Each read builds new steps, so a caller that changes them must keep the array.
   */
  get tourSteps(): TourStep[] {
    return createTourSteps(this.configuration.productInformation.mobileAppUrls);
  }

  initialize(): void {
    this.core.addAutoClearedSettingsKey(completedKey);
  }

  /**
   * Stores the flag before announcing the end, so a listener that subscribes to `shouldBeShown$`
   * anew finds it.
   */
  closeTour(): void {
    this.storage.set(completedKey, true);
    this.finished.next();
  }
}
