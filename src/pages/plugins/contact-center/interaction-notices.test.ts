/*
 * Checks the name on an e-mail's card: bracketed addresses are dropped from each sender in a
 * semicolon-separated list, while an address alone stays.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { PluginStage } from '../testing/plugin-stage';
import { injectInteractionNotices } from './interaction-notices';

test.each([
  ['Maya Castellanos <maya@ridgeway.example>', 'Maya Castellanos'],
  ['Maya <maya@a.example>; Henrik Aalto <h@a.example>', 'Maya; Henrik Aalto'],
  ['maya@ridgeway.example', 'maya@ridgeway.example'],
])('the card of an e-mail from %s says "%s"', (emailAddress, displayName) => {
  const { bus } = new PluginStage();
  const notices = TestBed.runInInjectionContext(injectInteractionNotices);
  notices.showEmailNotification({ emailId: '7', emailAddress, subject: 'Invoice', queueName: 'Support' });
  // The array must match in length too, so this also proves that just one card was sent.
  expect(bus).toMatchObject([{ payload: { displayName, text: 'Invoice' } }]);
});
