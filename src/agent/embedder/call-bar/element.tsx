/*
 * Wraps the call bar in a custom element, which is fed through string attributes and answers with
 * DOM events. Any change of an observed attribute reads all of them again and renders the bar into
 * the element's own React root.
 */
import { createRoot, type Root } from 'react-dom/client';
import { type CallBarValues, callBarTag, type RaiseCallBarEvent } from '../../host';
import { CallBar } from './call-bar';

const text = (value: string | null) => value ?? undefined;
const flag = (value: string | null) => value === 'true';
const record = (value: string | null) => (value ? JSON.parse(value) : undefined);

/**
 * Turns each attribute into its value. A missing one becomes undefined, false or, through Number,
 * 0.
 */
const readers: Record<keyof CallBarValues, (value: string | null) => unknown> = {
  language: text,
  mode: text,
  secondCallMode: text,
  secondCallId: text,
  direction: text,
  // The bar reads the caller's fields without asking, so there has to be an object.
  caller: (value) => record(value) ?? {},
  conferenceParticipants: Number,
  time: Number,
  isCallRecordingEnabled: flag,
  isDualCallWieldingEnabled: flag,
  isSecondCallAnswered: flag,
  isOnHold: flag,
  isSecondCallOnHold: flag,
  isMuted: flag,
  isRecording: flag,
  prospectiveParticipant: record,
  secondCallerNumber: text,
  isHoldProcessing: flag,
  isMuteProcessing: flag,
  serverInitiatedCallType: text,
  isOffline: flag,
  isCompleting: flag,
  isCallHoldTimerEnabled: flag,
};

class CallBarElement extends HTMLElement {
  /**
   * In lower case because HTML elements store attribute names that way; 'isOnHold' would never be
   * reported as changed.
   */
  static observedAttributes = Object.keys(readers).map((name) => name.toLowerCase());

  private root?: Root;
  private readonly raise: RaiseCallBarEvent = (name, ...[detail]) =>
    this.dispatchEvent(new CustomEvent(name, { detail }));

  connectedCallback(): void {
    this.root ??= createRoot(this);
    // Attributes set before the element was connected found no root to render into, so they are
    // drawn now.
    this.attributeChangedCallback();
  }

  attributeChangedCallback(): void {
    const values = Object.entries(readers).map(([name, read]) => [name, read(this.getAttribute(name))]);
    this.root?.render(<CallBar call={Object.fromEntries(values)} raise={this.raise} />);
  }

  disconnectedCallback(): void {
    // React removes the element in the middle of a commit, when no other root may unmount.
    queueMicrotask(() => {
      // An element that was only moved is connected again by now and keeps its root, and the bar
      // its state.
      if (this.isConnected) return;
      this.root?.unmount();
      this.root = undefined;
    });
  }
}

/** The bar as the element that the application asks for outside the desktop. */
export function defineCallBarElement(): void {
  customElements.define(callBarTag, CallBarElement);
}
