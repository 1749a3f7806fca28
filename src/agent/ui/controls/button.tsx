/*
 * Draws the kit's button around a label that ends in an ellipsis when it is too long, and derives
 * four sizes from it. The base component watches its own element for presses and decides the
 * classes and ARIA attributes. The sizes only add classes and pass everything else on.
 */
import { css, cx } from '@emotion/css';
import { useMergeRefs } from '@floating-ui/react';
import { type ComponentProps, useRef } from 'react';
import { usePressed } from '#kit/react/use-pressed';
import { designTokens } from '../theme/design-tokens';
import { focusRing } from '../theme/focus-ring';

export interface ButtonProps extends Omit<ComponentProps<'button'>, 'onClick'> {
  onClick?: () => void;
  secondary?: boolean;
  /** Decides the pressed look; without it the pointer does. */
  active?: boolean;
  qa?: string;
  withIcon?: boolean;
  isFirstInGroup?: boolean;
  ariaChecked?: boolean;
  ariaLabel?: string;
}

const label = css({ minWidth: 0, overflow: 'hidden', textOverflow: 'ellipsis', '& img': { marginRight: 7 } });
const labelWithIcon = css({ display: 'flex', alignItems: 'center', justifyContent: 'center', gap: 6 });
/**
 * Squares the right corners, where the next button of the group adjoins.
 */
const firstInGroup = css({ borderTopRightRadius: 0, borderBottomRightRadius: 0 });

export function Button({
  ref,
  id,
  children,
  onClick,
  secondary,
  active,
  qa,
  withIcon,
  isFirstInGroup,
  className,
  ariaChecked,
  ariaLabel,
  type = 'button',
  ...native
}: ButtonProps) {
  // Following presses needs the element here too, so this reference is merged with the caller's
  // instead of giving way to it.
  const element = useRef<HTMLButtonElement>(null);
  const { pressed } = usePressed(element);
  // An `active` of false still counts as given and suppresses the pressed look; only null or
  // undefined leaves it to the pointer. `data-qa-active` follows `active` alone, so a mere press
  // does not set it. The native attributes are spread last and win over those above them, but
  // `onClick` has been taken out, and its handler is called without the event.
  return (
    <button
      ref={useMergeRefs([element, ref])}
      id={id}
      type={type}
      className={cx(
        secondary && 'secondary strell-button_secondary',
        (active ?? pressed) && 'strell-button_active',
        className,
        isFirstInGroup && firstInGroup,
        'strell-button',
      )}
      data-qa={qa}
      data-qa-active={active || undefined}
      aria-disabled={native.disabled || undefined}
      aria-checked={ariaChecked}
      aria-label={ariaLabel}
      onClick={() => onClick?.()}
      {...native}
    >
      <span data-testid={`btn-text-container-${id}`} className={cx(label, withIcon && labelWithIcon)}>
        {children}
      </span>
    </button>
  );
}

const regular = css({ height: 36, padding: 0, fontSize: 11, lineHeight: '16px' });
const small = css({
  height: 32,
  padding: '0 16px',
  '&:focus-visible': { zIndex: 1, ...focusRing(designTokens.focusTripleBoxShadow) },
});
const large = css({ height: 40, padding: '0 32px' });
const tertiary = css({ height: 32, padding: '0 8px' });

/**
 * The joined class must follow the spread, or the caller's `className` would replace the preset.
 * Within it the caller's comes last, so its Emotion styles win over the preset height.
 */
export const DefaultButton = (props: ButtonProps) => <Button {...props} className={cx(regular, props.className)} />;

export const SmallButton = (props: ButtonProps) => (
  <Button {...props} className={cx('small', small, props.className)} />
);

export const LargeButton = (props: ButtonProps) => (
  <Button {...props} className={cx('large', large, props.className)} />
);

export const TertiaryButton = (props: ButtonProps) => (
  <Button {...props} className={cx('tertiary strell-button_tertiary', tertiary, props.className)} />
);
