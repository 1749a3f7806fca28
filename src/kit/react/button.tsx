/*
 * Renders the kit's buttons and turns their look into class names. The icon button passes through
 * the plain one with other defaults, so both share the loading state and the handling of native
 * attributes.
 */
import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { StrellIcon, type StrellIconType } from './icon';

export interface StrellButtonProps extends Omit<ComponentProps<'button'>, 'type' | 'style' | 'children'> {
  type?: 'primary' | 'secondary' | 'tertiary';
  style?: 'neutral' | 'dangerous' | 'success' | 'inverted';
  size?: 'default' | 'narrow' | 'tiny';
  text?: ReactNode;
  icon?: StrellIconType;
  qaIdentifier?: string;
  ariaLabel?: string;
  /**
   * Swaps the icon for a turning one and sets `aria-busy`. It does not disable the button, so
   * clicks still arrive unless `disabled` is passed too.
   */
  loading?: boolean;
  active?: boolean;
  buttonStyles?: CSSProperties;
}

const sizeClasses = { default: 'large', narrow: '', tiny: 'small' };

export function StrellButton({
  type = 'primary',
  style,
  size = 'default',
  text,
  icon,
  qaIdentifier,
  ariaLabel,
  loading,
  active,
  buttonStyles,
  className = '',
  ...native
}: StrellButtonProps) {
  // Empty parts drop out, so `narrow` adds no class of its own: a tertiary narrow button that is
  // active gets `strell-button_tertiary` and `strell-button_active`.
  const variants = [type, style, sizeClasses[size], active && 'active'].filter(Boolean);
  return (
    <button
      type="button"
      className={['strell-button', ...variants.map((variant) => `strell-button_${variant}`), className].join(' ')}
      style={buttonStyles}
      data-qa={qaIdentifier}
      aria-label={ariaLabel}
      aria-busy={loading || undefined}
      {...native}
    >
      {loading ? <StrellIcon type="ic-loading-16" className="strell-turning" /> : icon && <StrellIcon type={icon} />}
      {text}
    </button>
  );
}

export interface StrellIconButtonProps extends Omit<StrellButtonProps, 'text'> {
  icon: StrellIconType;
}

export function StrellIconButton({ size = 'narrow', className = '', ...props }: StrellIconButtonProps) {
  return <StrellButton {...props} size={size} className={`strell-button_icon ${className}`} />;
}
