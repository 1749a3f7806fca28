import { css } from '@emotion/css';
import type { DesignTokens } from './design-tokens';

const outsideKit = ':not([class*="strell-"])';
const input = `input[type="text"]${outsideKit}, input[type="search"]`;
const field = `${input}, textarea${outsideKit}`;

/** Has no weight, so that any class of a view or of the kit wins. */
const inside = (selector: string, state = '') => `*:where(&) :where(${selector})${state && `:where(${state})`}`;

export function globalThemeStyles({ colours, ...tokens }: DesignTokens): string {
  return css({
    height: '100%',
    margin: 0,
    background: colours.background.defaultPage,
    color: colours.text.default,
    fontFamily: 'var(--font-family)',
    fontSize: tokens.fontSize,
    fontWeight: 400,
    lineHeight: `${tokens.lineHeight}px`,

    [inside(field)]: {
      boxSizing: 'border-box',
      padding: tokens.inputPadding,
      border: `${tokens.inputBorder} ${colours.input.borderDefault}`,
      borderRadius: tokens.inputBorderRadius,
      font: 'inherit',
    },
    [inside(input)]: { height: tokens.inputHeight },
    [inside(field, ':focus, :hover:enabled')]: {
      padding: tokens.inputFocusPadding,
      border: `${tokens.inputFocusBorder} ${colours.input.borderFocused}`,
    },
    [`& :is(${field}):focus`]: { outline: 'none' },
    [inside(input, ':disabled')]: {
      border: `${tokens.inputDisabledBorder} ${colours.border.neutral}`,
      background: colours.background.disabled,
      color: colours.text.disabled,
    },
    [inside(input, '.error')]: { border: `${tokens.inputErrorBorder} ${colours.primary.error}` },
    [inside(input, '.large')]: { height: tokens.inputLargeHeight, padding: tokens.inputLargePadding },
    [inside(input, '.large:focus, .large:hover:enabled')]: { padding: tokens.inputLargeFocusPadding },
    [inside(`input[type="radio"]${outsideKit}`)]: { marginRight: 9 },
    [inside(`label${outsideKit}`)]: { display: 'block', marginBottom: 4, color: colours.input.label },
    [inside('label.radio')]: { display: 'inline', marginBottom: 0 },
    [inside('img')]: { border: 0, verticalAlign: 'middle' },
    [inside('h2')]: { fontSize: 17, fontWeight: 600, lineHeight: '24px' },
    [inside('img, a')]: { WebkitUserDrag: 'none' },
  });
}
