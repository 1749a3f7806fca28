/*
 * Draws an arrow in the theme's text colours; the two icons share everything but the path.
 */
import { useDesignTokens } from '../theme/theme';

interface ChevronProps {
  secondary?: boolean;
  disabled?: boolean;
}

function Chevron({ secondary, disabled, shape }: ChevronProps & { shape: string }) {
  const { text } = useDesignTokens().colours;
  // Disabled outranks secondary: an icon with both flags takes the disabled colour.
  const enabledColour = secondary ? text.inverted : text.default;
  return (
    <svg
      width={10}
      height={6}
      viewBox="0 0 10 6"
      fill="none"
      color={disabled ? text.disabled : enabledColour}
      aria-hidden="true"
    >
      <path d={shape} stroke="currentColor" strokeWidth={1.5} strokeLinecap="round" strokeLinejoin="round" />
    </svg>
  );
}

/**
 * The steps are relative: from (1, 5) up to (5, 1), then down to (9, 5).
 */
export const ChevronUpIcon = (props: ChevronProps) => <Chevron {...props} shape="m1 5 4-4 4 4" />;
export const ChevronDownIcon = (props: ChevronProps) => <Chevron {...props} shape="m1 1 4 4 4-4" />;
