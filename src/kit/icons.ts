/*
 * Maps the program's own icon names to drawings and turns a drawing into an SVG element. Most
 * drawings come from lucide; the window buttons and the lowered phone are made here. drawIcon
 * looks up the name, builds the outer element with the shared line style and appends a new element
 * for each shape.
 */
import {
  ArrowDown,
  ArrowRight,
  ArrowUp,
  Ban,
  Bell,
  BellOff,
  Captions,
  Check,
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  ChevronsUpDown,
  CircleAlert,
  CircleCheck,
  Clock,
  Copy,
  Ellipsis,
  ExternalLink,
  Globe,
  GripVertical,
  Headset,
  type IconNode,
  Info,
  LayoutGrid,
  Lock,
  LogIn,
  LogOut,
  Mail,
  MessageSquare,
  Pause,
  Pencil,
  Phone,
  PhoneIncoming,
  PhoneMissed,
  Play,
  Plus,
  RotateCw,
  Search,
  Settings,
  TriangleAlert,
  User,
  Users,
  Video,
  Voicemail,
  Volume2,
  WifiOff,
  X,
} from 'lucide';

/** The shapes of an icon: outlines on a grid of 24. */
type IconDrawing = IconNode;

/** Drawn on a grid of 16 with a one-pixel line, to stay as crisp as the buttons of the system. */
const windowButton = (d: string): IconDrawing => [['path', { d, transform: 'scale(1.5)', 'stroke-width': 1 }]];

/**
 * SVG applies the transforms from right to left: the phone is turned by 135 degrees about the
 * centre (12, 12), then moved down by 1. Every shape turns about the same point, so they stay
 * together.
 */
export const phoneDown: IconDrawing = Phone.map(([tag, attributes]) => [
  tag,
  { ...attributes, transform: 'translate(0 1) rotate(135 12 12)' },
]);

/**
 * Several names may share a drawing, as phone and call-answer do. The check by satisfies keeps the
 * exact keys, from which IconName is derived; a plain Record annotation would widen them to
 * string.
 */
const icons = {
  chat: MessageSquare,
  contacts: Users,
  person: User,
  phone: Phone,
  voicemail: Voicemail,
  mail: Mail,
  headset: Headset,
  settings: Settings,
  video: Video,

  'call-incoming': PhoneIncoming,
  'call-missed': PhoneMissed,
  'call-answer': Phone,
  'call-decline': phoneDown,

  info: Info,
  success: CircleCheck,
  warning: TriangleAlert,
  error: CircleAlert,
  prohibited: Ban,
  offline: WifiOff,
  bell: Bell,
  'bell-off': BellOff,
  clock: Clock,
  lock: Lock,

  close: X,
  check: Check,
  'chevron-left': ChevronLeft,
  'chevron-right': ChevronRight,
  'chevron-down': ChevronDown,
  'arrow-right': ArrowRight,
  'external-link': ExternalLink,
  copy: Copy,
  refresh: RotateCw,
  search: Search,
  play: Play,
  sound: Volume2,
  language: Globe,
  'sign-in': LogIn,
  'sign-out': LogOut,
  apps: LayoutGrid,

  'arrow-up': ArrowUp,
  'arrow-down': ArrowDown,
  sorting: ChevronsUpDown,
  add: Plus,
  more: Ellipsis,
  edit: Pencil,
  drag: GripVertical,
  pause: Pause,
  transcript: Captions,

  'window-minimize': windowButton('M3.5 8.5h9'),
  'window-maximize': windowButton('M3.5 3.5h9v9h-9z'),
  'window-restore': windowButton('M3.5 5.5h7v7h-7zM5.5 3.5h6a1 1 0 0 1 1 1v6'),
  'window-close': windowButton('m3.5 3.5 9 9m0-9-9 9'),
} satisfies Record<string, IconDrawing>;

export type IconName = keyof typeof icons;

/**
 * Elements made without this namespace would be unknown HTML elements, and nothing would be drawn.
 */
const svgNamespace = 'http://www.w3.org/2000/svg';

function svgElement(tag: string, attributes: IconDrawing[number][1]): SVGElement {
  const element = document.createElementNS(svgNamespace, tag);
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, String(value));
  return element;
}

/** The icon in the colour of the text around it. */
export function drawIcon(name: IconName, size: number): SVGElement {
  // The grid stays at 24 whatever the size. At size 16 a line of 2 comes out about 1.33 pixels
  // wide, at size 24 a line of 1.75 is 1.75 pixels. A window button sets its own width of 1, which
  // its scale of 1.5 makes exactly one pixel at size 16.
  const svg = svgElement('svg', {
    viewBox: '0 0 24 24',
    width: size,
    height: size,
    fill: 'none',
    stroke: 'currentColor',
    'stroke-width': size > 16 ? 1.75 : 2,
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
  });
  // Builds new elements on every call, so the same icon can stand in several places at once.
  svg.append(...icons[name].map(([tag, attributes]) => svgElement(tag, attributes)));
  return svg;
}
