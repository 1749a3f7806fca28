import { type GenericSchema, nullish, pipe, transform } from 'valibot';

/** For a member that may be left out. Null counts as left out. */
export const maybe = <Input, Output>(schema: GenericSchema<Input, Output>) =>
  pipe(
    nullish(schema),
    transform((value) => value ?? undefined),
  );
