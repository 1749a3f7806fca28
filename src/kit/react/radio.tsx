/*
 * Renders a radio button inside its label, with the chosen state controlled by the caller.
 */
import type { KeyboardEventHandler, MouseEventHandler, ReactNode } from 'react';

interface StrellRadioProps {
  id: string;
  label: ReactNode;
  name?: string;
  disabled?: boolean;
  checked?: boolean;
  /** The id of the group's chosen button; decides where `checked` is not given. */
  selectedItem?: string;
  tabIndex?: number;
  autoFocus?: boolean;
  onChange?: () => void;
  onMouseDown?: MouseEventHandler;
  onKeyDown?: KeyboardEventHandler;
}

/**
 * An explicit `checked`, even `false`, wins over `selectedItem`. The mouse handler sits on the
 * label, so a press on the text counts too, and it is dropped while the button is disabled.
 */
export function StrellRadio({ label, checked, selectedItem, onMouseDown, onChange, ...input }: StrellRadioProps) {
  return (
    <label
      className={`strell-choice strell-radio-element ${input.disabled ? 'strell-label_disabled' : ''}`}
      onMouseDown={input.disabled ? undefined : onMouseDown}
    >
      <input
        type="radio"
        className="strell-radio"
        checked={checked ?? selectedItem === input.id}
        onChange={() => onChange?.()}
        {...input}
      />
      {label}
    </label>
  );
}
