/*
 * Exercises the tooltip on a plain button with a simulated clock. Events go to the button or to
 * the tooltip, time is advanced, and the document is then searched, because the tooltip is
 * attached to the body and not to the fixture.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { StrellTooltip } from './tooltip';

@Component({ imports: [StrellTooltip], template: '<button [strellTooltip]="text()">Tab</button>' })
class Page {
  /**
   * Looks like markup to prove that it is shown literally.
   */
  readonly text = signal('<b>Chat</b>');
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const tooltip = () => document.querySelector('[role=tooltip]');

/**
 * The order matters: a timer only sets the signal, and the tick then runs the effect that adds or
 * removes the element.
 */
function wait(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds);
  TestBed.tick();
}

/**
 * The default wait outlasts both the 400 ms for showing and the 120 ms for hiding.
 */
function fire(target: Element | null, type: string, thenWait = 1000) {
  target?.dispatchEvent(new Event(type));
  wait(thenWait);
}

function render() {
  const fixture = TestBed.createComponent(Page);
  fixture.detectChanges();
  const button: HTMLButtonElement = fixture.nativeElement.querySelector('button');
  return { fixture, button, text: fixture.componentInstance.text };
}

it('describes its element in plain text while the pointer rests on either', () => {
  const { button } = render();
  fire(button, 'pointerenter', 100);
  expect(tooltip()).toBeNull();
  wait(1000);
  expect(tooltip()?.textContent).toBe('<b>Chat</b>');
  expect(button.getAttribute('aria-describedby')).toBe(tooltip()?.id);

  // 50 ms is within the hide delay, so reaching the tooltip cancels the hiding.
  fire(button, 'pointerleave', 50);
  fire(tooltip(), 'pointerenter');
  expect(tooltip()).not.toBeNull();
  fire(tooltip(), 'pointerleave');
  expect(tooltip()).toBeNull();
  expect(button.hasAttribute('aria-describedby')).toBe(false);
});

it('shows on keyboard focus and takes only the Escape that closes it', () => {
  const { button } = render();
  const heard = vi.fn();
  button.addEventListener('keydown', heard);
  // Bubbles and starts at the button, so it passes the window's capturing listener first.
  const pressEscape = () => button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  button.focus();
  wait(0);
  expect(tooltip()).not.toBeNull();

  pressEscape();
  wait(0);
  expect(tooltip()).toBeNull();
  pressEscape();
  // The first Escape was stopped on its way down; the second finds no tooltip and arrives.
  expect(heard).toHaveBeenCalledOnce();
});

it('makes way for what its button opens, also by keyboard', () => {
  const { button } = render();
  button.focus();
  wait(0);
  button.click();
  // Long enough to reveal a show that was still pending.
  wait(1000);
  expect(tooltip()).toBeNull();
});

it('follows its text, hides without one, and leaves with its element', () => {
  const { fixture, button, text } = render();
  fire(button, 'pointerenter');
  text.set('');
  wait(0);
  expect(tooltip()).toBeNull();
  // The pointer has not left, so a new text brings the tooltip back without another event.
  text.set('Anrufe');
  wait(0);
  expect(tooltip()?.textContent).toBe('Anrufe');
  fixture.destroy();
  expect(tooltip()).toBeNull();
});
