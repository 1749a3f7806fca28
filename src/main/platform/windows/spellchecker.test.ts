/*
 * Checks which dictionaries the keyboard layouts lead to, and that a failing shell call doesn't
 * escape to the caller.
 */
import { expect, test, vi } from 'vitest';
import { getSpellCheckerLanguages, setSpellCheckerLanguages } from './spellchecker';

/**
 * vi.mock factories are moved above the imports, so the mocks they use must be hoisted too.
 */
const { keyboardLayouts, choose } = vi.hoisted(() => ({ keyboardLayouts: vi.fn(), choose: vi.fn() }));
vi.mock('../../logging/logger', async () => ({
  logger: (await import('../../testing/recording-logger')).recordingLogger(),
}));
vi.mock('#shell', async () => ({
  ...(await import('../../testing/fake-shell')),
  desktop: { keyboardLayouts },
  session: { spellchecker: { offered: [], choose } },
}));

// In the first row, fr-CA also yields fr, both are offered, and only fr-CA is renamed, to fr-FR.
// The last row has neither en-US nor en on offer, hence the empty list.
test.each([
  ['fr-CA de-DE', 'fr-CA fr de-DE', ['fr-FR', 'fr', 'de-DE']],
  ['es-419', 'es-419', ['es-ES']],
  ['en-US', 'en-GB', []],
])('the layouts %s with the dictionaries %s give %j', (layouts, offered, expected) => {
  keyboardLayouts.mockReturnValue(layouts.split(' '));
  expect(getSpellCheckerLanguages(offered.split(' '))).toEqual(expected);
});

test('unknown layouts give the default language, and a refused list fails no window', () => {
  for (const call of [keyboardLayouts, choose]) {
    call.mockImplementation(() => {
      throw new Error('Refused');
    });
  }
  setSpellCheckerLanguages();
  expect(choose).toHaveBeenCalledWith(['en-US']);
});
