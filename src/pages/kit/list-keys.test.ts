/*
 * Checks the list's keyboard behaviour on a small page whose names and shown item can be changed.
 * Each step compares the links that the Tab key can reach, of which there must be exactly one.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { StrellListKeys } from './list-keys';

@Component({
  imports: [StrellListKeys],
  template: `
    <ul strellListKeys>
      @for (name of names(); track name) {
        <li><a href="#" [attr.aria-current]="name === shown()">{{ name }}</a></li>
      }
    </ul>
  `,
})
class Page {
  readonly names = signal(['Amara', 'Elena', 'Jonas', 'Kenji']);
  readonly shown = signal('');
}

it('is one stop of the Tab key, at the focused or else the shown item, and moves by arrows', () => {
  const fixture = TestBed.createComponent(Page);
  // Only an element in the document can take the focus.
  document.body.append(fixture.nativeElement);
  const links = (): HTMLAnchorElement[] => [...fixture.nativeElement.querySelectorAll('a')];
  const stops = () => {
    // Renders, after which the directive places the tab stop again.
    TestBed.tick();
    return links()
      .filter((link) => link.tabIndex === 0)
      .map((link) => link.textContent);
  };
  const press = (key: string) =>
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));

  expect(stops()).toEqual(['Amara']);
  fixture.componentInstance.shown.set('Jonas');
  expect(stops()).toEqual(['Jonas']);

  links()[2]?.focus();
  // Starts from Jonas, the third of four. ArrowUp on the first link stays there.
  for (const [key, reached] of Object.entries({ ArrowDown: 'Kenji', Home: 'Amara', ArrowUp: 'Amara', End: 'Kenji' })) {
    press(key);
    expect([document.activeElement?.textContent, ...stops()]).toEqual([reached, reached]);
  }
  // Kenji held the focus and is gone, so the stop falls back to the shown item.
  fixture.componentInstance.names.set(['New', 'Amara', 'Jonas']);
  expect(stops()).toEqual(['Jonas']);
});
