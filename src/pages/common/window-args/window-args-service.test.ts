import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { WindowArgsService } from './window-args-service';

function openAt(address: string): WindowArgsService {
  history.replaceState(null, '', address);
  return TestBed.inject(WindowArgsService);
}

describe('window arguments', () => {
  it('outlast the address they came in', () => {
    const options = encodeURIComponent('{"languages":["de-DE"]}');
    const args = openAt(`/host/index?language=de-DE&detectedLocale=de&runOnStartup=true#${options}`);
    history.replaceState(null, '', '/host/authentication');

    expect(args.getStartupOptions()).toEqual({ languages: ['de-DE'] });
    expect([args.getLanguage(), args.getDetectedLocale(), args.getRunOnStartup()]).toEqual(['de-DE', 'de', true]);
  });

  it.each(['', '#section', '#%E0%A4%A'])('are absent on a route with the fragment "%s"', (fragment) => {
    const args = openAt(`/host/main/chat?runOnStartup=1${fragment}`);

    expect([args.getStartupOptions(), args.getLanguage(), args.getRunOnStartup()]).toEqual([
      undefined,
      undefined,
      false,
    ]);
    expect(args.getDetectedLocale()).toBe(navigator.language);
  });
});
