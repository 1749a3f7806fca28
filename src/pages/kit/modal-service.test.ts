/*
 * Checks the modal service through what a user meets: the dialogs in the document, their names and
 * the ways to close them. The service's list of open modals is compared with it.
 */
import { DIALOG_DATA } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { describe, expect, it } from 'vitest';
import { StrellModal } from './modal';
import { type StrellModalOptions, StrellModalService } from './modal-service';

@Component({ imports: [StrellModal], template: '<strell-modal [heading]="heading" />' })
class Question {
  readonly heading = inject<string>(DIALOG_DATA);
}

async function ask(data: string, options?: StrellModalOptions) {
  // `options` is spread last, so a `data` in it would replace the question.
  const modal = await TestBed.inject(StrellModalService).open<boolean, Question>(Question, { data, ...options });
  // Renders the heading, which the names below are read from.
  TestBed.tick();
  return modal;
}

/**
 * Takes the list as it stands, so the stream must emit on subscribing.
 */
const entries = () => firstValueFrom(TestBed.inject(StrellModalService).activeInstances$);

/**
 * Follows each dialog's label reference to its heading, so a wrong id shows up as a missing name.
 */
const dialogNames = () =>
  [...document.querySelectorAll('[role=dialog]')].map(
    (dialog) => document.getElementById(dialog.getAttribute('aria-labelledby') ?? '')?.textContent,
  );

it('lists the open modals, each with its component and a way to dismiss it', async () => {
  await ask('First?');
  const second = await ask('Second?');
  expect(dialogNames()).toEqual(['First?', 'Second?']);

  (await entries())[0]?.dismiss();
  expect(dialogNames()).toEqual(['Second?']);
  expect(await entries()).toMatchObject([{ componentInstance: { heading: 'Second?' } }]);

  // Subscribes before closing, so that the result is not missed.
  const result = firstValueFrom(second.closed);
  second.close(true);
  expect(await result).toBe(true);
  expect(await entries()).toEqual([]);
});

// Three ways to close, each tried with and without `disableClose`, make six cases.
describe.each([
  ['Escape', () => document.body.dispatchEvent(new KeyboardEvent('keydown', { keyCode: 27, bubbles: true }))],
  ['the close button', () => document.querySelector<HTMLElement>('[aria-label=Close]')?.click()],
  ['the backdrop', () => document.querySelector<HTMLElement>('.strell-modal-backdrop')?.click()],
])('%s', (_, act) => {
  it.each([
    ['closes a modal', false, 0],
    ['leaves one that insists on an answer', true, 1],
  ])('%s', async (_, disableClose, remaining) => {
    // With `disableClose`, the modal must still be listed after the attempt.
    await ask('Sure?', { disableClose });
    act();
    expect(await entries()).toHaveLength(remaining);
  });
});

it('leaves a step back in the history to the page', async () => {
  await ask('Stay?');
  // Imitates the browser's back button; by default the CDK would close the dialog on it.
  dispatchEvent(new PopStateEvent('popstate'));
  expect(dialogNames()).toEqual(['Stay?']);
});
