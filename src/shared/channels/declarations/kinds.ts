import * as v from 'valibot';

/** Carries a type, and nothing at run time: what the main process says needs no check. */
export interface Typed<Type> {
  readonly type?: [Type];
}

/** What a page says: the check of it, and the type that passes the check. */
export type Checked<Type> = v.GenericSchema<Type>;

type OptionalTail<List> = List extends [...infer Head, infer Last]
  ? undefined extends Last
    ? [...OptionalTail<Head>, Last?]
    : List
  : List;

type Arguments<Items extends v.GenericSchema[]> = OptionalTail<{ [Index in keyof Items]: v.InferInput<Items[Index]> }>;

const argumentList = <Items extends v.GenericSchema[]>(items: Items) =>
  v.tuple(items) as unknown as Checked<Arguments<Items>>;

export const typed = <Type>(): Typed<Type> => ({});

/** The payload of a bus type that has none. */
export const nothing = typed<undefined>();

/** One-way, from a page to the main process. */
export const message = <Items extends v.GenericSchema[]>(...items: Items) => ({ message: argumentList(items) });

/** From a page to the main process, which replies. */
export const request = <Items extends v.GenericSchema[]>(...items: Items) => ({
  replies: <Reply>() => ({ request: argumentList(items), reply: typed<Reply>() }),
});

/** From a bridge script, whose page stands still until the main process has answered. */
export const query = <Answer>() => ({ query: typed<Answer>() });

/** From the main process to one page. */
export const push = <Values extends unknown[]>() => ({ push: typed<Values>() });

/** Inside the main process. */
export const event = () => ({ event: true as const });
