/*
 * Drives the template dropdown mostly by keyboard: Enter opens it with the focus on the first
 * template, Tab closes it, and choosing a row asks the store for that template's content.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { EmailTemplate } from '../../../model';
import { emailActions } from '../../../state';
import { renderView } from '../../../testing/render-view';
import { TemplateDropdown } from './template-dropdown';

test('templates are chosen by keyboard, and Tab closes their list', async () => {
  const templates: EmailTemplate[] = [
    { id: '1', name: 'Thanks', templateType: 'Content' },
    { id: '2', name: 'Credit note', templateType: 'Content' },
  ];
  const { user, actions } = renderView(
    <TemplateDropdown
      id="attach-template"
      icon="ic-document-file-outline-16"
      text="Insert template"
      templates={templates}
    />,
  );
  const focused = () => document.activeElement?.textContent;

  await user.tab();
  await user.keyboard('{Enter}');
  // The focus arrives some time after the list opens, so it is polled for and not read once.
  await expect.poll(focused).toBe('Thanks');
  // A hidden element with a Tab stop, such as a focus guard, would catch the next Tab.
  expect(document.querySelector('[aria-hidden="true"][tabindex="0"]')).toBeNull();
  await user.tab();
  expect(screen.queryByRole('listbox')).toBeNull();

  await user.click(screen.getByRole('button'));
  await expect.poll(focused).toBe('Thanks');
  // From 'Thanks' at index 0, one ArrowDown reaches 'Credit note', whose id is '2'.
  await user.keyboard('{ArrowDown}{Enter}');
  expect(actions).toContainEqual(emailActions.templateContentRequested('2'));
});
