import { colours } from './colours';

const { text, button } = colours;

const type = (fontSize: number, lineHeight: number, fontWeight: number) => ({
  fontFamily: 'var(--font-family)',
  fontSize,
  lineHeight: `${lineHeight}px`,
  letterSpacing: '0em',
  fontWeight,
});

/** The look of the data controls: filter link, dropdown, table and pager. */
export const AnalyticsThemeTokens = {
  analyticsTextOldBlueDefault: text.link,
  analyticsTextBlack8: text.default,
  analyticsTextBlack7: text.mutedIntense,
  analyticsTextBlack5: text.muted,
  analyticsTextBlack3: text.disabled,
  analyticsPrimaryDefault: button.bgDefault,
  analyticsWhite: 'var(--white)',
  analyticsPrimaryHover: button.bgHoveredDefault,
  analyticsSecondaryPressedText: button.textPressedDefault,
  analyticsPrimaryDisabled: button.borderDisabled,
  analyticsSecondaryDefaultText: button.textDefault,
  analyticsSeondaryPressedBg: colours.icon.mainCalm,
  analyticsSecondaryDefaultBg: button.bgHoveredTransparent,
  analyticsSecondaryPressedBg: button.bgPressedTransparent,
  analyticsSecondaryDisabledText: text.disabled,

  analyticsNotoSans: 'Noto Sans',
  analyticsHeading1: type(20, 28, 700),
  analyticsHeading3: type(15, 24, 700),
  analyticsHeading4: type(14, 22, 700),
  analyticsBodySemi: type(13, 20, 600),
  analyticsBodyMed: type(13, 20, 400),
  analyticsBody: type(13, 20, 400),
  analyticsFootnote: type(13, 22, 400),
  analyticsCaptionReg: type(12, 20, 400),
  analyticsCaptionSemi11: type(11, 16, 600),
  analyticsCaptionReg11: type(11, 16, 400),
  analyticsCaptionSemi: type(12, 20, 700),
  analyticsExperimentalH4: type(13, 20, 600),

  analyticsNone: '0px',
  analyticsXxSmall: '2px',
  analyticsXSmall: '4px',
  analyticsSmall: '8px',
  analyticsRegular: '16px',
  analyticsLarge: '32px',
  analyticsXLarge: '64px',
  analyticsXxLarge: '128px',
};
