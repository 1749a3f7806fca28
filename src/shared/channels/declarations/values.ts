import * as v from 'valibot';

export const text = (maxLength: number) => v.pipe(v.string(), v.maxLength(maxLength));
export const name = text(1024);
export const address = text(64 * 1024);
export const webAddress = v.pipe(address, v.regex(/^https?:\/\//i), v.url());
export const token = text(64 * 1024);
export const count = v.pipe(v.number(), v.safeInteger(), v.minValue(0));

/** An array passes for an object whose members are all optional, unless it is refused first. */
export const record = <Entries extends v.ObjectEntries>(entries: Entries) => {
  const object = v.object(entries);
  return v.pipe(
    v.custom<v.InferInput<typeof object>>((value) => !Array.isArray(value)),
    object,
  ) as v.GenericSchema<v.InferInput<typeof object>>;
};

/** A `{ type, payload }` of any type. The payload is checked where `payloads` has a check for that type. */
export const typedRecord = (payloads: object) =>
  v.lazy((input) => {
    const type = (input as { type?: unknown } | null | undefined)?.type;
    const payload = typeof type === 'string' && Object.hasOwn(payloads, type) ? Reflect.get(payloads, type) : undefined;
    return v.object(payload?.kind === 'schema' ? { type: name, payload } : { type: name });
  }) as v.GenericSchema as v.GenericSchema<{ type: string; payload?: unknown }>;
