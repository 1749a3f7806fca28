import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { CLASSIFICATION_NOT_SAVED, errorActions, STATUS_NOT_SAVED } from '../state';
import { renderView } from '../testing/render-view';
import { ErrorBar } from './error-bar';

test.each([
  [{ message: 'PhoneExtInUse' }, 'Line is busy'],
  [{ message: STATUS_NOT_SAVED }, 'Your status could not be saved. Trying again…'],
  [{ message: CLASSIFICATION_NOT_SAVED }, 'A classification has not been saved.'],
  [{ message: 'NeverHeardOf' }, 'NeverHeardOf'],
  [{ type: 'noSignalRConnection' as const }, 'Waiting for connection with the server'],
])('%o reads "%s", and Enter closes it and leads back', async (error, text) => {
  const { user, dispatch } = renderView(
    <>
      <button type="button">Elsewhere</button>
      <ErrorBar />
    </>,
  );
  await user.tab();
  dispatch(errorActions.showError(error));
  expect(screen.getByRole('alert').textContent).toBe(text);
  await user.keyboard('{Enter}');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Elsewhere' }));
});

test('an error takes no key from what is being written', async () => {
  const { user, dispatch } = renderView(
    <>
      <textarea />
      <ErrorBar />
    </>,
  );
  await user.type(screen.getByRole('textbox'), 'half a');
  dispatch(errorActions.showError({ message: 'PhoneExtInUse' }));
  await user.keyboard(' word');
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('half a word');
  screen.getByRole('alert');
});
