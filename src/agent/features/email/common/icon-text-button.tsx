/*
 * A button with icon and text that can shrink to the icon alone; the text then also becomes the
 * accessible name, so screen readers still have it.
 */
import { StrellButton, type StrellButtonProps, StrellIconButton } from '#kit/react/button';
import type { StrellIconType } from '#kit/react/icon';
import { StrellTooltip } from '#kit/react/tooltip';

interface IconTextButtonProps extends StrellButtonProps {
  icon: StrellIconType;
  text: string;
  hideText?: boolean;
  /**
   * Matters only together with `hideText`, as there is no tooltip otherwise.
   */
  disableTooltip?: boolean;
}

/** Where room is short, the text becomes the tooltip. */
export function IconTextButton({ text, hideText, disableTooltip, size = 'narrow', ...button }: IconTextButtonProps) {
  if (!hideText) return <StrellButton {...button} size={size} text={text} />;
  return (
    <StrellTooltip content={text} disableTooltip={disableTooltip}>
      <StrellIconButton {...button} size={size} ariaLabel={text} />
    </StrellTooltip>
  );
}
