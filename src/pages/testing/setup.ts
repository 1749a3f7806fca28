import '@angular/compiler';
import { TestBed } from '@angular/core/testing';
import { BrowserTestingModule, platformBrowserTesting } from '@angular/platform-browser/testing';

TestBed.initTestEnvironment(BrowserTestingModule, platformBrowserTesting());

// jsdom lays nothing out, so no size ever changes.
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};

// Nor can it read nested style rules, which it would say for every component that has some.
const { virtualConsole } = Reflect.get(globalThis, 'jsdom');
virtualConsole.removeAllListeners('jsdomError').on('jsdomError', (error: { type: string }) => {
  if (error.type !== 'css-parsing') console.error(error);
});
