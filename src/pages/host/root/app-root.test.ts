/*
 * Renders the root component with a fake bridge and checks the title bar's buttons and double
 * click, the handling of keys during text composition, and the refusal of drags. Each test calls
 * show, which configures the injector for one platform and returns handles to the page and the
 * bridge. What the page tells the main process is read from the bridge's list of sent messages.
 */
import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { NEVER } from 'rxjs';
import { expect, it, vi } from 'vitest';
import type { AppWindowState, MachineInformation } from '#shared/channels/types';
import { FakeBridge } from '../../testing/fake-bridge';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { DesktopLanguageService } from '../localization/desktop-language-service';
import { MissingKeysHandler } from '../localization/missing-keys-handler';
import { AppRootComponent } from './app-root';

const german = { CORE: { TITLE_BAR: { MINIMIZE: 'Minimieren', MAXIMIZE: 'Maximieren', CLOSE: 'Schließen' } } };

/**
 * The language stream never emits, so the labels have to come from the delivered German texts. The
 * translate stub returns its key, which would expose a label taken from the wrong source.
 */
function show(platform: MachineInformation['platform'] = 'win32') {
  const bridge = new FakeBridge(platform);
  TestBed.configureTestingModule({
    providers: [
      bridge.providers,
      { provide: ConfigurationGateway, useValue: { productInformation: { productName: 'Kessa' } } },
      { provide: DesktopLanguageService, useValue: { language$: NEVER, startupLanguage: () => 'de-DE' } },
      {
        provide: MissingKeysHandler,
        useValue: { getDelivered: async (tag: string) => (tag === 'de-DE' ? german : {}) },
      },
      { provide: TranslocoService, useValue: { translate: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(AppRootComponent);
  const root: HTMLElement = fixture.nativeElement;
  // Changes are rendered before each reading, and the buttons are queried anew, as a click can
  // replace them.
  const buttons = () => {
    fixture.detectChanges();
    return [...root.querySelectorAll('button')];
  };
  return { bridge, root, buttons };
}

it('names the window buttons while the language still loads', async () => {
  const { buttons } = show();
  // The delivered texts come through a promise, so the first rendering may still lack them.
  await expect
    .poll(() => buttons().map((button) => button.getAttribute('aria-label')))
    .toEqual(['Minimieren', 'Maximieren', 'Schließen']);
});

it('swaps maximize for restore at once, and back when the main process says so', () => {
  const { bridge, buttons } = show();
  buttons()[1]?.click();
  // The fake bridge has not answered yet: the new class comes from the page's own state.
  expect(buttons().map(({ className }) => className)).toEqual(['win-btn-hide', 'win-btn-collapse', 'win-btn-close']);
  bridge.push('window:state-changed', { maximized: false } as AppWindowState);
  expect(buttons()[1]?.className).toBe('win-btn-expand');
  // The pushed state sends nothing back, so the click's message stays the only one.
  expect(bridge.sent).toEqual([['window:maximize']]);
});

// On Windows the page draws three buttons and ignores the double click; on macOS it draws none and
// passes the click on.
it.each([
  ['win32', 3, []],
  ['darwin', 0, [['window:title-dblclicked']]],
] as const)('on %s the title bar has %i buttons, and a double click sends %j', (platform, count, sent) => {
  const { bridge, root, buttons } = show(platform);
  expect(buttons()).toHaveLength(count);
  root.querySelector('app-title-bar')?.dispatchEvent(new MouseEvent('dblclick'));
  expect(bridge.sent).toEqual(sent);
});

// A key is held back only if it is composing and its target is a text field. The last three rows
// each miss one of these conditions.
it.each([
  ['<textarea></textarea>', true, false],
  ['<input type="text">', true, false],
  ['<p contenteditable></p>', true, false],
  ['<p contenteditable="false"></p>', true, true],
  ['<input type="password">', true, true],
  ['<textarea></textarea>', false, true],
])('a key in %s with composing %s reaches its listeners: %s', (markup, isComposing, reaches) => {
  const { root } = show();
  // The field goes inside the root, whose capturing listener then sees the key before the field's
  // own listener does.
  root.insertAdjacentHTML('beforeend', markup);
  const listener = vi.fn();
  root.lastElementChild?.addEventListener('keydown', listener);
  root.lastElementChild?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', isComposing, bubbles: true }));
  expect(listener.mock.calls.length > 0).toBe(reaches);
});

it.each(['dragstart', 'dragover', 'drop'])('refuses %s', (type) => {
  // A plain event with a dataTransfer attached serves as the drag event. It must be cancelable, or
  // defaultPrevented would stay false.
  const event = Object.assign(new Event(type, { cancelable: true }), { dataTransfer: { dropEffect: 'copy' } });
  show().root.dispatchEvent(event);
  expect([event.defaultPrevented, event.dataTransfer.dropEffect]).toEqual([true, 'none']);
});
