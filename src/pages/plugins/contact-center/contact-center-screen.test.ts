/*
 * Checks where the keyboard focus lands when the button for a new sign-in appears. A fake
 * workspace puts a single text field into the screen's container, in place of the agent
 * application.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTransloco } from '@jsverse/transloco';
import { expect, test } from 'vitest';
import { AgentWorkspace } from './agent-workspace';
import { ContactCenterApi } from './contact-center-api';
import { ContactCenterScreen } from './contact-center-screen';

test('when the session ends within a text, the keyboard goes on at the button that signs in again', () => {
  const phase = signal('running');
  const field = Object.assign(document.createElement('textarea'), { value: 'Half a line' });
  // The function it returns does nothing, so the field stays in the container and keeps the focus
  // unless the screen itself takes it away.
  const lend = ({ container }: { container: Element }) => {
    container.append(field);
    return () => {};
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTransloco({ config: { availableLangs: ['en'], missingHandler: { logMissingKey: false } } }),
      { provide: ContactCenterApi, useValue: { phase } },
      { provide: AgentWorkspace, useValue: { lend, updatePath() {} } },
    ],
  });
  const fixture = TestBed.createComponent(ContactCenterScreen);
  fixture.detectChanges();
  field.focus();
  // Without this the last check could pass although the field never had the focus.
  expect(document.activeElement).toBe(field);

  phase.set('expired');
  TestBed.tick();
  expect(document.activeElement).toBe(fixture.nativeElement.querySelector('button'));
});
