import * as lucide from 'lucide';
import { type CSSProperties, createElement } from 'react';

const drawings = {
  add: lucide.Plus,
  'arrow-down': lucide.ArrowDown,
  'arrow-up': lucide.ArrowUp,
  calendar: lucide.Calendar,
  call: lucide.Phone,
  checkmark: lucide.Check,
  'chevron-down': lucide.ChevronDown,
  'chevron-right': lucide.ChevronRight,
  'clock-outline': lucide.Clock,
  close: lucide.X,
  'close-tiny': lucide.X,
  'error-alert': lucide.CircleAlert,
  globe: lucide.Globe,
  home: lucide.House,
  loading: lucide.LoaderCircle,
  offline: lucide.WifiOff,
  queue: lucide.ListOrdered,
  search: lucide.Search,
  'sign-out': lucide.LogOut,
  'stop-disable': lucide.Ban,
  user: lucide.User,
  warning: lucide.TriangleAlert,
};

/** A drawing and its size in pixels. */
export type StrellIconType = `ic-${keyof typeof drawings}-${16 | 18 | 24 | 32}`;

interface StrellIconProps {
  type: StrellIconType;
  id?: string;
  className?: string;
  style?: CSSProperties;
  /** Without it the icon is decoration. */
  ariaLabel?: string;
}

/** Drawn in the CSS `color` that its class, its style or the text around it gives. */
export function StrellIcon({ type, id, className = '', style, ariaLabel }: StrellIconProps) {
  const size = Number(type.slice(-2));
  const shapes = drawings[type.slice(3, -3) as keyof typeof drawings];
  return (
    <svg
      id={id}
      className={`strell-icon ${className}`}
      style={style}
      role="img"
      aria-label={ariaLabel}
      aria-hidden={ariaLabel ? undefined : true}
      viewBox="0 0 24 24"
      width={size}
      height={size}
      fill="none"
      stroke="currentColor"
      strokeWidth={size > 18 ? 1.75 : 2}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {shapes.map(([tag, attributes], key) => createElement(tag, { ...attributes, key }))}
    </svg>
  );
}
