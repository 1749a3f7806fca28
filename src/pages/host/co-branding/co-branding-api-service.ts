import { Injectable, inject } from '@angular/core';
import { catchError, defer, map, type Observable, of } from 'rxjs';
import { combineUrl } from '#shared/addresses/combine-url';
import { isServiceAddress } from '#shared/addresses/service-domain';
import { LoggerService } from '#shared/logging/logger-service';
import { type AnswerOf, endpoints } from '#shared/service-api/endpoints';
import { coBrandingLogoSetting } from '#shared/service-api/records';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';

@Injectable({ providedIn: 'root' })
export class CoBrandingApiService {
  private readonly core = inject(CoreGateway);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly logger = inject(LoggerService);

  getCoBrandingUrl$(): Observable<string | undefined> {
    const url = combineUrl(this.configuration.apiUrl, endpoints.accountSettings.path);
    return this.core.t1AuthorizedHttpClient.get<AnswerOf<'accountSettings'>>(url).pipe(
      map(({ items }) => items.find(({ key }) => key === coBrandingLogoSetting)?.value),
      catchError((error) => {
        this.logger.error('Error getting co-branding info:', { error });
        return of(undefined);
      }),
    );
  }

  /** An address at which the page can show the image; the empty text when there is none. */
  fetchImageBlob$(address: string): Observable<string> {
    return defer(() => {
      const url = new URL(address);
      if (isServiceAddress(url, this.configuration.apiUrl)) {
        return this.core.t1AuthorizedHttpClient
          .get(url.href, { responseType: 'blob' })
          .pipe(map((image) => URL.createObjectURL(image)));
      }
      // A foreign host gets no token. The page may not fetch from it either, only show its image.
      if (url.protocol !== 'https:') throw new Error('A logo outside the service needs an https address.');
      return of(url.href);
    }).pipe(
      catchError((error) => {
        this.logger.error('Error getting logo blob:', { error });
        return of('');
      }),
    );
  }
}
