/*
 * Renders a square icon button, alone or above a visible caption. The button element is built
 * first and then either returned as it is or placed in a column with its caption. The two are tied
 * by an id derived from `id`, so `id` has to be unique on the page for the caption to name the
 * right button.
 */
import { css, cx } from '@emotion/css';
import type { ReactNode } from 'react';
import { colours } from '../theme/colours';
import { applyFocusRing } from '../theme/focus-ring';

const kitClasses = {
  PRIMARY: 'strell-button_primary',
  SECONDARY: 'strell-button_secondary',
  TERTIARY: 'strell-button_tertiary',
};

interface RoundIconButtonProps {
  id: string;
  className?: string;
  /**
   * Runs without the click event, because the handler on the button drops it.
   */
  onClick?: () => void;
  size?: number;
  disabled?: boolean;
  rounded?: boolean;
  /**
   * Without a type the button takes `plain`, which keeps one background through hover and press.
   */
  type?: keyof typeof kitClasses;
  /** Shown under the button. */
  label?: string;
  /** The name of a button without a `label`. */
  ariaLabel?: string;
  children: ReactNode;
}

const plain = css({ '&, &:hover, &:active': { background: colours.button.bgNeutralIntense } });
const column = css({ display: 'inline-flex', flexDirection: 'column', alignItems: 'center', gap: 4 });
const caption = css({ font: 'var(--font-caption)', whiteSpace: 'nowrap', cursor: 'default' });

export function RoundIconButton({
  id,
  className,
  onClick,
  size = 32,
  disabled,
  rounded,
  type,
  label,
  ariaLabel,
  children,
}: RoundIconButtonProps) {
  const button = (
    <button
      ref={(element) => applyFocusRing(element)}
      id={id}
      type="button"
      className={cx(
        'strell-button strell-button_icon',
        type ? kitClasses[type] : plain,
        rounded && 'strell-button_round',
        className,
      )}
      style={{ width: size, height: size }}
      disabled={disabled}
      aria-label={ariaLabel}
      aria-labelledby={label ? `${id}-label` : undefined}
      onClick={() => onClick?.()}
    >
      {children}
    </button>
  );
  // An empty `label` counts as none, so `ariaLabel` then has to name the button.
  if (!label) return button;
  return (
    <div className={column}>
      {button}
      <span
        id={`${id}-label`}
        className={caption}
        style={{ color: disabled ? colours.text.disabled : colours.text.muted }}
      >
        {label}
      </span>
    </div>
  );
}
