/*
 * Checks the wording of the error bar and how it handles the focus. The wording cases cover a
 * listed code, an unlisted one that is shown as it is, and an error with only a type.
 */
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
])('%o reads "%s"', (error, text) => {
  renderView(<ErrorBar />, { before: [errorActions.showError(error)] });
  expect(screen.getByRole('alert').textContent).toBe(text);
});

test('Enter closes an error and leads back, but not the Enter that was meant for something else', async () => {
  const { user, dispatch } = renderView(
    <>
      <button type="button">Elsewhere</button>
      <ErrorBar />
    </>,
  );
  await user.tab();
  dispatch(errorActions.showError({ message: 'PhoneExtInUse' }));
  // The focus is still on the other button, so this Enter belongs to it. The query after it throws
  // if the error has gone.
  await user.keyboard('{Enter}');
  screen.getByRole('alert');

  // The bar doesn't have to take the focus at once, so Enter is pressed again until it reaches the
  // close button.
  await expect
    .poll(async () => {
      await user.keyboard('{Enter}');
      return screen.queryByRole('alert');
    })
    .toBeNull();
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Elsewhere' }));
});
