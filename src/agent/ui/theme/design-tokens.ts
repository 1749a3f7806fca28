import { colours } from './colours';

const ring = 'var(--focus-indicator-primary-default)';
const halo = 'var(--focus-indicator-primary)';

/** Numbers are pixels. A focused input has a pixel more border and a pixel less padding, so that it keeps its size. */
export const designTokens = {
  fontSize: 13,
  lineHeight: 20,
  inputHeight: 32,
  inputBorderRadius: 'var(--radius-medium)',
  inputPadding: '6px 12px',
  inputBorder: '1px solid',
  inputFocusBorder: '2px solid',
  inputFocusPadding: '5px 11px',
  inputErrorBorder: '2px solid',
  inputLargeHeight: 40,
  inputLargePadding: '10px 12px',
  inputLargeFocusPadding: '10px 11px',
  inputDisabledBorder: '1px solid',
  buttonBorderRadius: 'var(--radius-medium)',
  focusDoubleBoxShadow: `0 0 0 2px ${ring}, 0 0 0 4px ${halo}`,
  focusDoubleBoxShadowInset: `inset 0 0 0 2px ${halo}, inset 0 0 0 4px ${ring}`,
  focusTripleBoxShadow: `0 0 0 2px var(--white), 0 0 0 4px ${ring}, 0 0 0 6px ${halo}`,
  focusInvertedBoxShadow: `0 0 0 2px ${ring}, 0 0 0 4px rgba(255, 255, 255, 0.2)`,
  colours,
};

export type DesignTokens = typeof designTokens;

/** The interaction views centre their content between two side columns. */
export const layoutWidths = {
  contentColumnMinWidth: '520px',
  contentColumnMaxWidth: '664px',
  sideColumnMinWidth: '48px',
};

export const subtleBorder = '1px solid var(--border-subtle)';
