/*
 * Draws the kit's icons as inline SVG from lists of shapes. One string names both the drawing and
 * its size, and its type is built from the keys of the table, so a misspelt name or an unlisted
 * size does not compile. The component cuts that string apart again, looks up the shapes and
 * creates an element for each. An icon without a label is hidden from assistive technology.
 */
import * as lucide from 'lucide';
import { type CSSProperties, createElement } from 'react';
import { phoneDown } from '../icons';

/**
 * Each value is a list of tag and attributes pairs, which the component maps over. A new key
 * extends `StrellIconType` by itself. Several names may share a drawing, as `close` and
 * `close-tiny` do, so that callers name the purpose and not the picture.
 */
const drawings = {
  add: lucide.Plus,
  'arrow-down': lucide.ArrowDown,
  'arrow-up': lucide.ArrowUp,
  attachment: lucide.Paperclip,
  bold: lucide.Bold,
  'bullet-list': lucide.List,
  calendar: lucide.Calendar,
  call: lucide.Phone,
  'call-end': phoneDown,
  'call-forward': lucide.PhoneForwarded,
  chat: lucide.MessageSquare,
  checkmark: lucide.Check,
  'chevron-down': lucide.ChevronDown,
  'chevron-left': lucide.ChevronLeft,
  'chevron-right': lucide.ChevronRight,
  'circle-warning': lucide.CircleAlert,
  'clock-outline': lucide.Clock,
  close: lucide.X,
  'close-tiny': lucide.X,
  'document-file-outline': lucide.FileText,
  download: lucide.Download,
  'error-alert': lucide.CircleAlert,
  'file-archive': lucide.FileArchive,
  'file-audio': lucide.FileAudio,
  'file-image': lucide.FileImage,
  'file-pdf': lucide.FileType,
  'file-raw': lucide.File,
  'file-table': lucide.FileSpreadsheet,
  'file-text': lucide.FileText,
  'file-video': lucide.FileVideo,
  forward: lucide.Forward,
  globe: lucide.Globe,
  headphones: lucide.Headset,
  hierarchy: lucide.Network,
  home: lucide.House,
  'incoming-call': lucide.PhoneIncoming,
  'indent-left': lucide.IndentDecrease,
  'indent-right': lucide.IndentIncrease,
  italic: lucide.Italic,
  loading: lucide.LoaderCircle,
  location: lucide.MapPin,
  mail: lucide.Mail,
  microphone: lucide.Mic,
  'microphone-off': lucide.MicOff,
  'numeric-list': lucide.ListOrdered,
  offline: lucide.WifiOff,
  'outgoing-call': lucide.PhoneOutgoing,
  pause: lucide.Pause,
  'pen-signature': lucide.Signature,
  'plane-send': lucide.Send,
  'predefined-messages': lucide.MessageSquareText,
  queue: lucide.ListOrdered,
  record: lucide.CircleDot,
  reply: lucide.Reply,
  search: lucide.Search,
  'shield-warning': lucide.ShieldAlert,
  'sign-out': lucide.LogOut,
  sparkles: lucide.Sparkles,
  'stop-disable': lucide.Ban,
  swap: lucide.Repeat,
  trash: lucide.Trash2,
  underline: lucide.Underline,
  'update-sync': lucide.RefreshCw,
  transfer: lucide.ArrowRightLeft,
  user: lucide.User,
  'user-add': lucide.UserPlus,
  'user-group': lucide.Users,
  warning: lucide.TriangleAlert,
  whisper: lucide.Ear,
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
  // Relies on sizes of two digits: `ic-close-tiny-16` gives 16. The stroke is measured on the grid
  // of 24, so a width of 2 comes out at about 1.3 pixels here, and 1.75 at size 24 stays 1.75.
  const size = Number(type.slice(-2));
  // Cuts off `ic-` in front and the hyphen with the size behind: `ic-close-tiny-16` leaves
  // `close-tiny`.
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
