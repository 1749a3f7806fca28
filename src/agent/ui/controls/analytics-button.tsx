/*
 * Translates flags into the kit's button classes and a few local sizes. Flags that compete for the
 * same look are ranked, and attributes the component does not know go to the native button.
 */
import { css, cx } from '@emotion/css';
import type { ComponentProps } from 'react';

interface AnalyticsButtonProps extends Omit<ComponentProps<'button'>, 'onClick'> {
  onClick?: () => void;
  qa?: string;
  active?: boolean;
  narrow?: boolean;
  icon?: boolean;
  leftAlign?: boolean;
  fullWidth?: boolean;
  dangerous?: boolean;
  neutral?: boolean;
  secondary?: boolean;
  tertiary?: boolean;
}

/** The kit's classes that set the colours of a button. */
const buttonColourVariants = { default: '', neutral: 'strell-button_neutral', dangerous: 'strell-button_dangerous' };

const looks = {
  base: css({ height: 38, padding: '0 24px' }),
  narrow: css({ height: 30, padding: '0 20px' }),
  icon: css({ display: 'flex', alignItems: 'center', gap: 6 }),
  leftAlign: css({ justifyContent: 'flex-start' }),
  fullWidth: css({ width: '100%' }),
};

export function AnalyticsButton({
  onClick,
  qa,
  active,
  narrow,
  icon,
  leftAlign,
  fullWidth,
  dangerous,
  neutral,
  secondary,
  tertiary,
  className,
  children,
  type = 'button',
  ...native
}: AnalyticsButtonProps) {
  // Neutral outranks dangerous: with both set the tone is `neutral`, and with neither it is
  // `default`, which adds no class.
  const tone = (neutral && 'neutral') || (dangerous && 'dangerous') || 'default';
  // Emotion's `cx` lets the later of its own styles win, so `narrow` turns the height of 38 into
  // 30, and a caller's Emotion class can override both.
  const classes = cx(
    'strell-button',
    buttonColourVariants[tone],
    tertiary ? 'strell-button_tertiary' : secondary && 'strell-button_secondary',
    active && 'strell-button_active',
    looks.base,
    narrow && looks.narrow,
    leftAlign && looks.leftAlign,
    fullWidth && looks.fullWidth,
    className,
  );
  // The native attributes come first, so that none of them replaces what is set after them.
  return (
    <button
      {...native}
      type={type}
      tabIndex={0}
      className={classes}
      data-qa={qa}
      data-qa-active={active || undefined}
      onClick={() => onClick?.()}
    >
      {icon ? <span className={looks.icon}>{children}</span> : children}
    </button>
  );
}
