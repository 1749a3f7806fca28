import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import type { DiagnosticHandler } from '#shared/channels/types';
import { ServerListComponent } from './server-list';

const url = 'https://api.example/health';

function open(builtIn: DiagnosticHandler[], registeredHandlers: DiagnosticHandler[] = []) {
  location.hash = encodeURIComponent(JSON.stringify({ registeredHandlers, hosts: { api: 'https://api.example' } }));
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const fixture = TestBed.createComponent(ServerListComponent);
  const http = TestBed.inject(HttpTestingController);
  http.expectOne('./assets/servers.json').flush([{ section: 'Built in', data: builtIn }]);
  const all = (selector: string) => {
    fixture.detectChanges();
    return [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  };
  const texts = (selector: string) => all(selector).map(({ textContent }) => textContent?.trim());
  const status = () => all('.status > *').map((mark) => mark.getAttribute('aria-label') ?? mark.textContent)[0];
  return { http, all, texts, status };
}

function openSocket(address: string) {
  const sockets: (Partial<WebSocket> & { args: unknown[] })[] = [];
  vi.stubGlobal(
    'WebSocket',
    class {
      close = vi.fn();
      args: unknown[];
      constructor(...args: unknown[]) {
        this.args = args;
        sockets.push(this);
      }
    },
  );
  const view = open([{ name: 'Socket', url: address, type: 'WebSocket', protocol: 'cc' }]);
  const raise = (handler: 'onopen' | 'onerror' | 'onclose', event = {}) =>
    Reflect.apply(sockets[0]?.[handler] as () => void, undefined, [event]);
  return { ...view, socket: sockets[0], raise };
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it.each([
  ['JSON', { a: 1 }, 'Success'],
  ['JSON', {}, 'Error'],
  ['OkText', 'OK', 'Success'],
  ['OkText', 'ok ', 'Error'],
  ['HealthyText', 'status: HEALTHY', 'Success'],
  ['HealthyText', 'Unhealthy', 'Error'],
  ['XML', '<string xmlns="http://tempuri.org/">Success: 3 ms</string>', 'Success'],
  ['XML', '<string>Success\n</string>', 'Error'],
  [undefined, {}, 'Success'],
  ['Other', 0, 'Error'],
])('a check of type %s that is answered with %j ends in %s', (type, body, outcome) => {
  const { http, status } = open([{ name: 'One', url: '{api}/health', type }]);
  expect(status()).toBe('Wait');
  http.expectOne(url).flush(body);
  expect(status()).toBe(outcome);
});

it.each([
  [0, 999, [expect.stringContaining(url), 'This can be connection or CORS exception']],
  [0, 1000, ['Connection timeout']],
  [503, 2000, [expect.stringContaining('503')]],
])('explains the status %i after %i ms', (status, elapsed, lines) => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  const { http, texts } = open([{ name: 'One', url }]);
  now.mockReturnValue(elapsed);
  http.expectOne(url).error(new ProgressEvent('error'), { status });
  expect(texts('.problem div')).toEqual(lines);
});

it("lists the account's endpoints last, none on a host that is unknown, and swaps columns without asking again", () => {
  const builtIn = ['{api}/health', '{other}/health'].map((address) => ({
    name: address,
    url: address,
    type: 'OkText',
  }));
  const { http, all, texts } = open(builtIn, [{ name: 'Own', url: 'https://own.example/' }]);
  http.expectOne(url).flush('fine');
  http.expectOne('https://own.example/');
  expect(texts('h2, .host')).toEqual(['Built in', 'api.example', 'Account specific endpoints', 'own.example']);

  all('button')[0]?.click();
  expect(texts('button, a, .response')).toEqual(['Hide columns', url, 'fine', 'https://own.example/', '']);
  http.verify();
});

it('opens a socket securely when it has no scheme, closes it again, and stays green', () => {
  const { socket, raise, status, texts } = openSocket('cc.example:443/api/cc');
  expect(socket?.args).toEqual(['wss://cc.example:443/api/cc', 'cc']);
  raise('onopen');
  expect(socket?.close).toHaveBeenCalledWith(1000);
  raise('onclose', { code: 1000 });
  expect([status(), ...texts('.host')]).toEqual(['Success', 'cc.example:443/api/cc']);
});

it("shows a server's close reason as text", () => {
  const { raise, status, texts, all } = openSocket('ws://cc.example');
  raise('onerror');
  expect(texts('.problem div')).toEqual(['Error with websocket']);
  raise('onclose', { code: 1010, reason: '<a href="https://evil.example">Sign in</a>' });
  expect(status()).toBe('Error');
  expect(texts('.problem div')[1]).toContain('needed are: <a href=');
  expect(all('a')).toEqual([]);
});
