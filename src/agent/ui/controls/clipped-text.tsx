/*
 * Measures a line of text when the pointer comes over it, and enables its tooltip by the result.
 */
import { type ComponentProps, useState } from 'react';
import { StrellTooltip } from '#kit/react/tooltip';

interface ClippedTextProps extends ComponentProps<'span'> {
  /** The tooltip's text. */
  whole: string;
  /**
   * Limits the tooltip, not the line.
   */
  maxWidth: number;
}

/** One line, with a tooltip only where that cuts it off. */
export function ClippedText({ whole, maxWidth, className = '', children = whole, ...span }: ClippedTextProps) {
  // Measured anew at each pointer over, since the width may have changed: 180 pixels of text in
  // 120 give true.
  const [isClipped, setIsClipped] = useState(false);
  return (
    <StrellTooltip content={whole} maxWidth={maxWidth} placement="bottom" disableTooltip={!isClipped}>
      <span
        {...span}
        dir="auto"
        className={`strell-truncate ${className}`}
        onPointerOver={({ currentTarget }) => setIsClipped(currentTarget.scrollWidth > currentTarget.clientWidth)}
      >
        {children}
      </span>
    </StrellTooltip>
  );
}
