/*
 * Runs the toast area against the real notification service, with a fake bridge beneath it. One
 * toast has a fixed text and the other a function, so a language change must alter only the
 * second.
 */
import { TestBed } from '@angular/core/testing';
import { provideTransloco, TranslocoService } from '@jsverse/transloco';
import { expect, it, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { ToastsComponent } from './toasts';

it('shows the newest toast on top, removes the one that is closed, and the rest when it leaves', async () => {
  const transloco = provideTransloco({ config: { defaultLang: 'en', availableLangs: ['en', 'de'] } });
  TestBed.configureTestingModule({ providers: [new FakeBridge().providers, transloco] });
  const service = TestBed.inject(ToastNotificationService);
  const fixture = TestBed.createComponent(ToastsComponent);
  const area: HTMLElement = fixture.nativeElement;
  // Renders first, since a change in the service reaches the page only with change detection.
  const shown = () => {
    fixture.detectChanges();
    return [...area.querySelectorAll('p')].map(({ textContent }) => textContent?.trim());
  };
  const closeAction = vi.fn();
  service.add({ id: '1', type: 'red', content: 'First' });
  const language = TestBed.inject(TranslocoService);
  const content = () => (language.getActiveLang() === 'de' ? 'Zweiter' : 'Second');
  service.add({ id: '2', type: 'red', content, closeAction });
  expect(shown()).toEqual(['Second', 'First']);
  language.setActiveLang('de');
  expect(shown()).toEqual(['Zweiter', 'First']);

  // The first button in the document order belongs to the uppermost toast, `Zweiter`.
  area.querySelector('button')?.click();
  expect(shown()).toEqual(['First']);
  // Waits, as the action need not have run by the time the click returns.
  await vi.waitFor(() => expect(closeAction).toHaveBeenCalledOnce());

  // Destroying the component resets the service, which drops the toast still open.
  fixture.destroy();
  expect(service.contains('1')).toBe(false);
});
