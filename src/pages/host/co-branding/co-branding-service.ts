import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, catchError, defer, map, merge, type Observable, of, switchMap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { scopes } from '#shared/service-api/scopes';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { type Feature, featureAt } from '../feature-flags/feature-tree';
import { CoreGateway } from '../gateways/core-gateway';
import { CoBrandingApiService } from './co-branding-api-service';

export interface CoBrandingInfo {
  enabled: boolean;
  /** Empty when the image could not be fetched. */
  brandLogoSrc?: string;
  /** The account's logo takes the place of the product's. */
  switchLogoPlacing?: boolean;
}

const disabled: CoBrandingInfo = { enabled: false };

/** The logo of the signed-in user's account. */
@Injectable({ providedIn: 'root' })
export class CoBrandingService {
  private readonly core = inject(CoreGateway);
  private readonly features = inject(FeatureFlagsService);
  private readonly api = inject(CoBrandingApiService);
  private readonly logger = inject(LoggerService);
  private readonly info = new BehaviorSubject(disabled);

  readonly coBrandingInfo$ = this.info.asObservable();

  initialize(): void {
    this.core.registerT1Scopes([scopes.accountSettings, scopes.images]);
    merge(
      this.core.login$.pipe(map(() => this.features.getFeatures())),
      // Without flags there is no logo: the next user is not greeted by this one's.
      this.core.notAuthenticated$.pipe(map(() => of({}))),
    )
      .pipe(
        switchMap((tree$) => tree$),
        switchMap((tree) => this.evaluate(featureAt(tree, 'core', 'coBranding'))),
      )
      .subscribe((info) => this.publish(info));
  }

  private evaluate(flag: Feature | undefined): Observable<CoBrandingInfo> {
    if (!flag) return of(disabled);
    const placing = featureAt(flag, 'switchLogoPlacing');
    const withLogo = (brandLogoSrc: string) => ({
      enabled: true,
      brandLogoSrc,
      ...(placing !== undefined && { switchLogoPlacing: placing === true }),
    });
    return defer(() => this.api.getCoBrandingUrl$()).pipe(
      switchMap((address) => (address ? this.api.fetchImageBlob$(address).pipe(map(withLogo)) : of(disabled))),
      catchError((error) => {
        this.logger.error('Error fetching co-branding info:', { error });
        return of(disabled);
      }),
    );
  }

  private publish(info: CoBrandingInfo): void {
    const former = this.info.value.brandLogoSrc;
    this.logger.info('Current co-branding status based on features and fetching data:', info);
    this.info.next(info);
    if (former) URL.revokeObjectURL(former);
  }
}
