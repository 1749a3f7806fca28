/*
 * Draws the rows of the classification form: a frame with a label, and in it a text input or a
 * dropdown. The frame derives its element ids from the field's id, and the dropdown is named
 * through the label's id, so the '-label' suffix must be the same in both places. Values come from
 * the props and edits go up through onChange.
 */
import type { ReactNode } from 'react';
import { Dropdown, useLocalizedStrings } from '../../../ui';
import type { DispositionSection } from '../validity';
import { classificationFormStrings } from './form.strings';

interface FieldProps {
  id: string;
  label: string;
  required: boolean;
}

export function ClassificationField({
  id,
  label,
  required,
  htmlFor,
  children,
}: FieldProps & { htmlFor?: string; children: ReactNode }) {
  const { strings } = useLocalizedStrings(classificationFormStrings);
  // A label element needs a native control to point at. The dropdown rows give no htmlFor, so
  // their text is a span that the dropdown refers to by id.
  const Label = htmlFor ? 'label' : 'span';
  return (
    <div id={`${id}-container`} className="strell-field">
      <Label
        id={`${id}-label`}
        className="strell-label classification-label"
        htmlFor={htmlFor}
        data-qa-display-value={label}
      >
        {label}
        {!required && <span className="strell-muted" style={{ fontWeight: 400 }}>{` (${strings.optional})`}</span>}
      </Label>
      {children}
    </div>
  );
}

/**
 * An emptied input reports undefined, which clears the field in the record. The default of an
 * empty string keeps the input controlled while there is no value.
 */
export function ClassificationTextField({
  value = '',
  onChange,
  ...field
}: FieldProps & { value?: string; onChange(text: string | undefined): void }) {
  return (
    <ClassificationField {...field} htmlFor={field.id}>
      <input
        id={field.id}
        className="strell-input"
        required={field.required}
        maxLength={50}
        value={value}
        onChange={({ target }) => onChange(target.value || undefined)}
      />
    </ClassificationField>
  );
}

interface ChoiceProps {
  id: string;
  section: DispositionSection;
  /**
   * With numeric set, 'Type 2' sorts before 'Type 10'; base sensitivity ignores case and accents.
   */
  collation?: Intl.CollatorOptions;
  maxHeight?: number;
  onChange(description: string): void;
}

export function ChoiceDropdown({
  id,
  section,
  collation,
  maxHeight,
  onChange,
  labelId,
}: ChoiceProps & { labelId: string }) {
  const { language } = useLocalizedStrings(classificationFormStrings);
  // The map makes a new array, so sorting leaves the order in the settings untouched.
  const descriptions = section.items
    .map(({ description }) => description)
    .sort(new Intl.Collator(undefined, collation).compare);
  return (
    <Dropdown
      id={`${id}-dropdown`}
      ariaLabelledby={labelId}
      options={descriptions.map((text) => ({ id: text, value: text, displayName: text }))}
      selectedValue={section.selection?.description}
      setSelectedValue={onChange}
      optional={!section.isRequired}
      language={language}
      maxHeight={maxHeight}
      stretchWidth
    />
  );
}

/** Absent while there is nothing to choose. */
export function ClassificationDropdownField({ label, ...choice }: ChoiceProps & { label: string }) {
  if (choice.section.items.length === 0) return null;
  return (
    <ClassificationField id={choice.id} label={label} required={choice.section.isRequired}>
      <ChoiceDropdown {...choice} labelId={`${choice.id}-label`} />
    </ClassificationField>
  );
}
