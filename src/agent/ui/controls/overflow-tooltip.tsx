/*
 * Wraps its children in a box with a centred tooltip, below it unless told otherwise.
 */
import { css } from '@emotion/css';
import type { ReactNode } from 'react';
import { StrellTooltip, type StrellTooltipProps } from '#kit/react/tooltip';

interface OverflowTooltipProps {
  id?: string;
  className?: string;
  tooltipText: string;
  placement?: StrellTooltipProps['placement'];
  children: ReactNode;
}

const tooltipBoxStyle = css({ textAlign: 'center' });

/** Shows its text whether the children fit or overflow. */
export function OverflowTooltip({ tooltipText, placement = 'bottom', ...container }: OverflowTooltipProps) {
  // The id, class and children go to the inner `div`; `className` therefore styles the box and not
  // the tooltip.
  return (
    <StrellTooltip content={tooltipText} placement={placement} className={tooltipBoxStyle}>
      <div {...container} />
    </StrellTooltip>
  );
}
