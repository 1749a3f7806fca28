import {
  HttpErrorResponse,
  HttpHeaders,
  type HttpRequest,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { BehaviorSubject, delay, NEVER, type Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { FakeBridge } from '../../testing/fake-bridge';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { DatabaseService } from '../storage/database-service';
import { DesktopLanguageService } from './desktop-language-service';
import { provideLocalization } from './provide-localization';
import type { TranslationRecord } from './translation';

type Answer = Observable<HttpResponse<unknown>>;

const pollingInterval = 60_000;
const ok = (body: unknown, ETag?: string): Answer =>
  of(new HttpResponse({ body, headers: new HttpHeaders(ETag ? { ETag } : {}) }));
const refusal = (status: number): Answer => throwError(() => new HttpErrorResponse({ status }));
const cachedRecord: TranslationRecord = { language: 'de-DE', ETag: 'abc', translation: { A: { HELLO: 'cached' } } };

function deliveredFile(url: string): Answer {
  const [, kit, language] = /i18n\/(strell\/)?(.*)\.json/.exec(url) ?? [];
  if (kit) return ok({ STRELL: { CLOSE: `kit ${language}` } });
  return ok({
    A: { HELLO: `delivered ${language}`, ...(language === 'en-US' && { ONLY_ENGLISH: 'Welcome to {{ name }}' }) },
  });
}

function setUp({ language = 'de-DE', options = {}, cached = undefined as TranslationRecord | undefined } = {}) {
  const bridge = new FakeBridge();
  const pluginsIdle$ = new BehaviorSubject(false);
  const requests: HttpRequest<unknown>[] = [];
  const rows = new Map(cached ? [[`translations ${cached.language}`, cached]] : []);
  const world = {
    core: (_url: string): Answer => refusal(0),
    delivered: deliveredFile,
    read: async (key: string) => rows.get(key),
  };
  const answer = (request: HttpRequest<unknown>) => {
    if (request.url.startsWith('./')) return world.delivered(request.url);
    requests.push(request);
    return request.url.startsWith('/core') ? world.core(request.url) : refusal(500);
  };
  const table = (name: string) => ({
    get: (key: string) => world.read(`${name} ${key}`),
    put: async (row: TranslationRecord) => void rows.set(`${name} ${row.language}`, row),
  });
  TestBed.configureTestingModule({
    providers: [
      bridge.providers,
      provideHttpClient(withInterceptors([answer])),
      provideLocalization(),
      { provide: DatabaseService, useValue: { register: () => ({ table }) } },
      { provide: CoreGateway, useValue: { pluginsIdle$ } },
      {
        provide: ConfigurationGateway,
        useValue: {
          localizationUrl: '/core',
          strellLocalizationUrl: '/kit',
          translationPollingIntervalMinutes: pollingInterval,
        },
      },
      {
        provide: WindowArgsService,
        useValue: { getLanguage: () => language, getDetectedLocale: () => 'en-GB', getStartupOptions: () => options },
      },
    ],
  });
  const service = TestBed.inject(DesktopLanguageService);
  const transloco = TestBed.inject(TranslocoService);
  const start = async () => {
    const initialized = vi.fn();
    service.initialized$.subscribe(initialized);
    service.initialize();
    await vi.advanceTimersByTimeAsync(5000);
    expect(initialized).toHaveBeenCalledOnce();
  };
  const text = (key = 'A.HELLO', parameters = {}) => transloco.translate(key, parameters);
  return { bridge, service, transloco, world, requests, rows, pluginsIdle$, start, text };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

describe('loading', () => {
  it.each([
    ['new texts', ok({ A: { HELLO: 'remote' } }, 'new'), 'remote', 'new'],
    ['new texts without an entity tag', ok({ A: { HELLO: 'remote' } }), 'remote', 'abc'],
    ['"not modified"', refusal(304), 'cached', 'abc'],
    ['a failure', refusal(500), 'delivered de-DE', 'abc'],
    ['too late', ok({ A: { HELLO: 'remote' } }, 'new').pipe(delay(3001)), 'delivered de-DE', 'abc'],
    ['nothing', ok(null, 'new'), 'delivered de-DE', 'abc'],
    ['a list', ok(['nonsense'], 'new'), 'delivered de-DE', 'abc'],
    ['something else than texts', ok({ A: { HELLO: 7 } }, 'new'), 'delivered de-DE', 'abc'],
  ])('when the service answers %s', async (_what, answer, shown, keptTag) => {
    const { world, start, text, requests, rows } = setUp({ cached: cachedRecord });
    world.core = () => answer;
    await start();
    expect([text(), text('STRELL.CLOSE')]).toEqual([shown, 'kit de-DE']);
    expect(requests.map(({ headers }) => headers.get('If-None-Match'))).toEqual(['abc', null]);
    expect(rows.get('translations de-DE')?.ETag).toBe(keptTag);
  });

  it.each([
    ['fails', () => Promise.reject(new Error('Broken'))],
    ['never answers', () => new Promise<undefined>(() => {})],
  ])('goes on when the cache %s', async (_what, read) => {
    const { world, start, text } = setUp();
    Object.assign(world, { read, core: () => ok({ A: { HELLO: 'remote' } }) });
    await start();
    expect(text()).toBe('remote');
  });

  it.each([
    ['es-419', {}, ['/core/es-ES.json', '/kit/es.json'], 'delivered es-ES'],
    ['en-AU', {}, ['/core/en-GB.json', '/kit/en-GB.json'], 'delivered en-GB'],
    ['pt-BR', { languages: ['pt-BR'] }, ['/core/en-US.json', '/kit/en.json'], 'delivered en-US'],
    ['it-IT', { forceLocalLocalizationFiles: true }, [], 'delivered it-IT'],
  ])('%s with the options %j asks for %j', async (language, options, addresses, shown) => {
    const { start, text, requests, bridge } = setUp({ language, options });
    await start();
    expect(requests.map(({ url }) => url)).toEqual(addresses);
    expect([text(), document.documentElement.lang]).toEqual([shown, language]);
    expect(bridge.sentOn('storage:setItem')).toEqual([['language', `"${language}"`]]);
    expect(bridge.sentOn('settings:languageChange')).toEqual([[language]]);
  });

  it('resets to English when the language of the system is not offered', async () => {
    const { start, service, text } = setUp({ options: { languages: ['de-DE', 'fr-CA'] } });
    await start();
    service.resetLanguage().subscribe();
    await vi.advanceTimersByTimeAsync(0);
    expect([service.getCurrentLanguage(), text()]).toEqual(['en-US', 'delivered en-US']);
  });

  it('ends in the language that was chosen last, not in the one that loaded last', async () => {
    const { start, service, world } = setUp();
    await start();
    world.core = (url) => (url.includes('fr-CA') ? NEVER : refusal(500));
    service.setLanguage('fr-CA').subscribe();
    service.setLanguage('it-IT').subscribe();
    await vi.advanceTimersByTimeAsync(5000);
    expect(service.getCurrentLanguage()).toBe('it-IT');
  });
});

describe('texts', () => {
  it('stands in for a missing key from the first moment on, and reports it once', async () => {
    const { world, service, text, bridge } = setUp();
    world.core = () => ok({});
    world.delivered = (url) => deliveredFile(url).pipe(delay(url.includes('en-US') ? 500 : 100));
    const read = () => [text(), text('A.ONLY_ENGLISH', { name: 'X' }), text('A.NOWHERE'), text('A')];
    const seen = vi.fn();
    service.initialized$.subscribe(() => seen(read()));
    service.initialize();
    await vi.advanceTimersByTimeAsync(5000);
    read();

    expect(seen).toHaveBeenCalledWith(['delivered de-DE', 'Welcome to X', 'A.NOWHERE', 'A']);
    expect(bridge.logger.error.mock.calls.map(([, { key }]) => key)).toEqual(['A.ONLY_ENGLISH', 'A.NOWHERE', 'A']);
  });

  it('takes a parameter that looks like a placeholder as it is', async () => {
    const { world, start, text } = setUp();
    world.core = () => ok({ CALL: '{{name}} calls {{ count }} times' });
    await start();
    expect(text('CALL', { name: '{{name}} $&', count: 0 })).toBe('{{name}} $& calls 0 times');
  });
});

describe('polling', () => {
  it('outlasts failures, waits until the user is idle, and keeps what a module has added', async () => {
    const { world, start, text, transloco, pluginsIdle$ } = setUp();
    await start();
    transloco.setTranslation({ A: { ADDED: 'by a module' } });
    world.delivered = () => refusal(404);
    await vi.advanceTimersByTimeAsync(pollingInterval);

    world.delivered = deliveredFile;
    for (const version of ['older', 'newer']) {
      world.core = () => ok({ A: { HELLO: version } });
      await vi.advanceTimersByTimeAsync(pollingInterval);
    }
    expect(text()).toBe('delivered de-DE');
    pluginsIdle$.next(true);
    expect([text(), text('A.ADDED')]).toEqual(['newer', 'by a module']);
  });

  it('drops what is on its way when the language changes', async () => {
    const { world, start, text, service, transloco, pluginsIdle$ } = setUp();
    await start();
    pluginsIdle$.next(true);
    world.core = (url) => (url.includes('de-DE') ? ok({ A: { HELLO: 'late' } }).pipe(delay(2000)) : refusal(500));
    await vi.advanceTimersByTimeAsync(pollingInterval - 4000);
    service.setLanguage('nl-NL').subscribe();
    await vi.advanceTimersByTimeAsync(5000);
    expect([text(), transloco.translate('A.HELLO', {}, 'de-DE')]).toEqual(['delivered nl-NL', 'delivered de-DE']);
  });
});
