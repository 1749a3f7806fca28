/*
 * Builds the form that goes with a transfer from the template in the store. Each control is drawn
 * by the input that fits its type, and an edit goes back to the store as a copy of the control
 * with the new value, followed by a validation. The panels read that validation to block or free
 * the complete button. TransferInfoPanel is the card around the form and other settings.
 */
import { type ChangeEvent, type ReactNode, useEffect, useRef } from 'react';
import { TransferControlType, TransferDataEntryMode } from '../../../model';
import { callTransferActions, type TransferControl, useAppDispatch, useAppSelector } from '../../../state';
import {
  ComboboxDropdown,
  optionDividerStyle,
  ScrollArea,
  SectionPanel,
  startAtEnd,
  useLocalizedStrings,
} from '../../../ui';
import { transferInfoFieldStrings } from './confirmation.strings';
import * as styles from './confirmation.styles';

interface FieldProps {
  control: TransferControl;
  isMandatory: boolean;
  autoFocus: boolean;
  updateText: (text: string) => void;
}

interface InputProps extends FieldProps {
  id: string;
  placeholder?: string;
}

function Choice({ id, control, placeholder, isMandatory, autoFocus, updateText }: InputProps) {
  const trigger = useRef<HTMLDivElement>(null);
  // The trigger is a div, for which `autoFocus` would do nothing by itself, so the focus is set by
  // hand.
  useEffect(() => {
    if (autoFocus) trigger.current?.focus();
  }, [autoFocus]);

  // An optional list starts with an empty entry, which lets the agent take a choice back. A
  // mandatory one has no such entry.
  const none = isMandatory ? [] : [{ id: '', value: '', customClass: optionDividerStyle }];
  const options = (control.dropDownValues ?? []).map((value) => ({ id: value, value }));
  return (
    <ComboboxDropdown
      ref={trigger}
      id={id}
      ariaLabelledby={`${id}-label`}
      listAriaLabel={control.label}
      dataQa="transfer-info-field"
      small
      customClass={control.value ? undefined : 'strell-muted'}
      data={[[...none, ...options]]}
      placeholder={placeholder}
      selectedId={control.value || undefined}
      select={({ value }) => updateText(value)}
    />
  );
}

/**
 * Shared by the one-line and the multi-line field. `defaultValue` leaves the text to the browser
 * while the agent types, so a later change of the value in the store doesn't reach the field.
 */
const textInput = ({ id, control, placeholder, isMandatory, autoFocus, updateText }: InputProps) => ({
  id,
  className: 'strell-input',
  'data-qa': 'transfer-info-field',
  'aria-required': isMandatory,
  autoComplete: 'off',
  dir: 'auto',
  placeholder,
  autoFocus,
  defaultValue: control.value,
  onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => updateText(target.value),
});

/**
 * Partial, because a type without an input is allowed: its field then shows the label alone.
 */
const inputs: Partial<Record<TransferControlType, { idSuffix: string; Input: (props: InputProps) => ReactNode }>> = {
  [TransferControlType.SINGLE_LINE_TEXT_BOX]: {
    idSuffix: '-input',
    Input: (props) => <input type="text" {...textInput(props)} />,
  },
  [TransferControlType.MULTI_LINE_TEXT_BOX]: {
    idSuffix: '-textarea',
    Input: (props) => <textarea ref={startAtEnd} {...textInput(props)} />,
  },
  [TransferControlType.DROP_DOWN_LIST]: { idSuffix: '', Input: Choice },
};

function TransferInfoField(props: FieldProps) {
  const { strings } = useLocalizedStrings(transferInfoFieldStrings);
  const { label = '', desc, type = TransferControlType.UNKNOWN } = props.control;
  // An id must not contain spaces, so "Case id" becomes `Case-id` and its text box
  // `Case-id-input`.
  const key = label.replaceAll(' ', '-');
  const { idSuffix = '', Input } = inputs[type] ?? {};
  return (
    <div id={key} className="strell-field" data-qa="transfer-info-wrapper">
      <label id={`${key}-label`} className="strell-label" htmlFor={key + idSuffix}>
        {label}
      </label>
      {Input && <Input {...props} id={key + idSuffix} placeholder={props.isMandatory ? desc : strings.optional} />}
    </div>
  );
}

/** The form that the contact center's transfer template defines. */
export function TransferInfoControls({ autoFocus = false }: { autoFocus?: boolean }) {
  // Until a template is loaded there are no controls, and the form draws nothing.
  const { dataEntryMode, controls = [] } = useAppSelector(({ callTransfer }) => callTransfer.template.value) ?? {};
  const dispatch = useAppDispatch();

  // The save comes first, since the validation has to judge the new value. In the reverse order
  // the button would lag one edit behind.
  function updateControl(control: TransferControl) {
    dispatch(callTransferActions.saveTransferControl(control));
    dispatch(callTransferActions.updateValidation());
  }

  if (controls.length === 0) return null;
  // `toSorted` makes a copy, as the array belongs to the store and must not be changed. A control
  // without a position counts as 0. The focus goes to the first field after sorting, not the first
  // in the template.
  return (
    <div id="transfer-info-fields" className={styles.fields}>
      {controls
        .toSorted((a, b) => (a.position ?? 0) - (b.position ?? 0))
        .map((control, index) => (
          <TransferInfoField
            key={control.id}
            control={control}
            isMandatory={dataEntryMode === TransferDataEntryMode.MANDATORY || !!control.required}
            autoFocus={autoFocus && index === 0}
            updateText={(value) => updateControl({ ...control, value })}
          />
        ))}
    </div>
  );
}

/**
 * Tells the scroll area which element is its content, so both places must use the same id.
 */
const contentId = 'transfer-info-fields-data';

/** The card of a transfer's settings. They scroll; the notice below them stays in sight. */
export function TransferInfoPanel({ notice, children }: { notice?: ReactNode; children: ReactNode }) {
  return (
    <SectionPanel className={styles.transferPanel}>
      <ScrollArea className={styles.transferScrolling} scrollableContentId={contentId}>
        <div id={contentId} className={styles.transferContent}>
          {children}
        </div>
      </ScrollArea>
      {notice}
    </SectionPanel>
  );
}
