import { TestBed } from '@angular/core/testing';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { type CoBrandingInfo, CoBrandingService } from './co-branding-service';

const refusal$ = throwError(() => new Error('500'));
const logoAt = (value: string) => of({ items: [{ key: 'co-branding-logo-url', value }] });
const ownLogo$ = logoAt('https://images.orvane.example/logo');

function signIn(coBranding: boolean, answers: Observable<unknown>[]) {
  const get = vi.fn(() => answers.shift());
  const core = {
    login$: of(undefined),
    notAuthenticated$: new Subject<void>(),
    registerT1Scopes: () => {},
    t1AuthorizedHttpClient: { get },
  };
  TestBed.configureTestingModule({
    providers: [
      new FakeBridge().providers,
      { provide: CoreGateway, useValue: core },
      { provide: FeatureFlagsService, useValue: { getFeatures: () => of({ core: { coBranding } }) } },
      { provide: ConfigurationGateway, useValue: { apiUrl: 'https://api.orvane.example' } },
    ],
  });
  const service = TestBed.inject(CoBrandingService);
  const states: CoBrandingInfo[] = [];
  service.coBrandingInfo$.subscribe((state) => states.push(state));
  service.initialize();
  return { states, get, core };
}

const off = { enabled: false };
const withoutImage = { enabled: true, brandLogoSrc: '' };

test.each([
  { when: 'the flag is off', flag: false, answers: [], state: off },
  { when: 'the account has no logo', flag: true, answers: [of({ items: [] })], state: off },
  { when: 'the settings fail', flag: true, answers: [refusal$], state: off },
  { when: 'the settings are nonsense', flag: true, answers: [of(null)], state: off },
  { when: 'the image fails', flag: true, answers: [ownLogo$, refusal$], state: withoutImage },
  { when: 'the address is a script', flag: true, answers: [logoAt('javascript:alert(1)')], state: withoutImage },
])('no logo and no further request when $when', ({ flag, answers, state }) => {
  const { states, get } = signIn(flag, [...answers]);
  expect(states).toEqual([off, state]);
  expect(get).toHaveBeenCalledTimes(answers.length);
});

test('an image that arrives after the sign-out is dropped', () => {
  const image$ = new Subject<Blob>();
  const { states, core } = signIn(true, [ownLogo$, image$]);
  core.notAuthenticated$.next();
  image$.next(new Blob());
  expect(states).toEqual([off, off]);
});
