/*
 * Describes the inputs of controls and turns raw input into typed values. The small builders each
 * make a field whose `parse` gives either the value or undefined, and `parseValues` runs those
 * parsers over what was given. Its errors are refusals with status 400 that quote the field's own
 * `expected`.
 */
import { Refusal } from '../http/refusal';

/** One input of a control. Page, command line and checking all follow from it. */
export interface Field<Value> {
  label: string;
  initial: Value;
  options?: readonly string[];
  range?: { min: number; max: number };
  /** What a valid value is, to finish the sentence "… must be". */
  expected: string;
  /**
   * Undefined means "not valid", so it can't be a value that a field accepts.
   */
  parse(input: string): Value | undefined;
}

export type Fields = Record<string, Field<unknown>>;
export type ValuesOf<Of extends Fields> = { [Name in keyof Of]: Of[Name]['initial'] };

export function choice<const Option extends string>(label: string, options: readonly Option[]): Field<NoInfer<Option>> {
  return {
    label,
    options,
    initial: options[0] as Option,
    expected: `one of: ${options.join(', ')}`,
    parse: (input) => options.find((option) => option === input),
  };
}

export function count(label: string, initial: number, max: number, min = 1): Field<number> {
  return {
    label,
    initial,
    range: { min, max },
    expected: `a whole number from ${min} to ${max}`,
    // `Number` alone would take an empty input as 0 and accept `1e3`. With a range of 1 to 3600,
    // `10` gives 10, while `010`, `-1` and `3601` give undefined.
    parse: (input) =>
      /^(0|[1-9]\d*)$/.test(input) && Number(input) >= min && Number(input) <= max ? Number(input) : undefined,
  };
}

/** The pattern of a text that may be empty. */
export const anything = /^/;

export function text(label: string, initial: string, pattern = /\S/, expected = 'some text'): Field<string> {
  return { label, initial, expected, parse: (input) => (pattern.test(input) ? input : undefined) };
}

export function dottedPath(label: string, initial: string): Field<string> {
  return text(label, initial, /^[\w-]+(\.[\w-]+)*$/, `names joined by dots, like ${initial}`);
}

/** Checks what was given, and fills in the rest. */
export function parseValues<Of extends Fields>(fields: Of, given: object): ValuesOf<Of> {
  const values = Object.fromEntries(Object.entries(fields).map(([name, { initial }]) => [name, initial]));
  for (const [name, input] of Object.entries(given)) {
    // Looks at own properties only, so that an inherited name such as `toString` counts as
    // unknown.
    const field = Object.hasOwn(fields, name) ? fields[name] : undefined;
    if (!field) throw new Refusal(400, `"${name}" is unknown. This control takes: ${Object.keys(fields).join(', ')}.`);
    // Numbers and booleans are parsed as their text, so 10 and `"10"` are equal. Objects, arrays
    // and null are invalid for any field.
    values[name] = typeof input === 'object' ? undefined : field.parse(String(input));
    if (values[name] === undefined) throw new Refusal(400, `"${name}" must be ${field.expected}.`);
  }
  return values as ValuesOf<Of>;
}
