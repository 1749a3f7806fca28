/*
 * Derives the channel types that the rest of the program uses from the one table of declarations.
 * `Facet` picks the channels that have a given facet, and the exported pairs below give their
 * names and their arguments or replies. A channel added to the table therefore appears here
 * without an edit. The imports are types alone, so using this module loads no schema code.
 */
import type { channelDeclarations } from './declarations/index';
import type { Checked, Typed } from './declarations/kinds';

export type { PresenterDisplayInfo, SharedScreenData } from './declarations/annotations';
export type { ApplicationInformation, MachineInformation } from './declarations/application';
export type { CallId } from './declarations/bus/calls';
export type { AppNotification, BusPayload, BusType, PayloadArgument } from './declarations/bus/index';
export type { StartMeetingPayload } from './declarations/bus/meetings';
export type { TranscriptsWindowProps } from './declarations/bus/transcripts';
export type { ConnectionState, DesktopState, FocusState, VisibilityState } from './declarations/desktop';
export type { ProtocolEvent } from './declarations/links';
export type { DiagnosticHandler } from './declarations/logging';
export type {
  ListDirection,
  NotificationsEnvironment,
  NotificationWindowMessage,
  NotificationWindowState,
} from './declarations/popup';
export type { StorageEntry } from './declarations/settings';
export type { WebViewRegistration } from './declarations/web-view';
export type { AppWindowState } from './declarations/window';

type Declarations = typeof channelDeclarations;

/** From the name of each channel that has this facet to the facet's type. */
type Facet<Name extends string> = {
  /**
   * Mapping a name to `never` drops the channel from the result. `settings:languageChange` has
   * both a message and a push facet, so it appears in `MessageChannel` and in `PushChannel`. The
   * type is taken from a `Checked` declaration first, then from a `Typed` one.
   */
  [Channel in keyof Declarations as Name extends keyof Declarations[Channel]
    ? Channel
    : never]: Declarations[Channel] extends Record<Name, infer Declared>
    ? Declared extends Checked<infer Type>
      ? Type
      : Declared extends Typed<infer Type>
        ? Type
        : never
    : never;
};

export type MessageChannel = keyof Facet<'message'>;
export type MessageArguments<Channel extends MessageChannel> = Facet<'message'>[Channel];

export type RequestChannel = keyof Facet<'request'>;
export type RequestArguments<Channel extends RequestChannel> = Facet<'request'>[Channel];
/**
 * Compiles only while each request channel also has a `reply` facet to index.
 */
export type Reply<Channel extends RequestChannel> = Facet<'reply'>[Channel];

export type QueryChannel = keyof Facet<'query'>;
export type Answer<Channel extends QueryChannel> = Facet<'query'>[Channel];

export type PushChannel = keyof Facet<'push'>;
export type PushArguments<Channel extends PushChannel> = Facet<'push'>[Channel];

export type EventChannel = keyof Facet<'event'>;
