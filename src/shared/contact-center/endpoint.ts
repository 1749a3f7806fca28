/*
 * Describes a backend route as a plain object that also carries the types of its body and answer.
 * `endpoint` builds it, `ParametersOf`, `BodyOf` and `AnswerOf` read the types back for callers,
 * and `pathOf` puts values into the address. A body has a schema that can be run; an answer has
 * only a type.
 */
import type * as v from 'valibot';
import { fillPath, type NamesIn } from '#shared/addresses/fill-path';

/** One route of the backend: its address, the check of its body, and the type of its answer. */
export interface Endpoint<Path extends string = string, Body = unknown, Answer = unknown> {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** `:name` stands for a value. */
  path: Path;
  body?: v.GenericSchema<unknown, Body>;
  answer?: Answering<Answer>;
}

/**
 * `type` is never set. It exists so that `Answer` appears in the structure, where `AnswerOf` can
 * infer it.
 */
interface Answering<Answer> {
  readonly type?: Answer;
}

/**
 * Gives an empty object at run time, so it makes a claim about the answer and validates nothing.
 */
export const answering = <Answer>(): Answering<Answer> => ({});

/**
 * `const Path` keeps the address as a literal type; widened to `string`, it would no longer tell
 * `NamesIn` which names need values. Without `forms`, body and answer are typed as undefined.
 */
export function endpoint<const Path extends string, Answer = undefined, Body = undefined>(
  method: Endpoint['method'],
  path: Path,
  forms: Pick<Endpoint<Path, Body, Answer>, 'body' | 'answer'> = {},
): Endpoint<Path, Body, Answer> {
  return { method, path, ...forms };
}

export type ParametersOf<Of extends Endpoint> = Record<NamesIn<Of['path']>, string>;
export type BodyOf<Of extends Endpoint> = Of extends Endpoint<string, infer Body> ? Body : never;
export type AnswerOf<Of extends Endpoint> = Of extends Endpoint<string, unknown, infer Answer> ? Answer : never;

export function pathOf<Path extends string>(
  { path }: Endpoint<Path>,
  values: Record<NamesIn<Path>, string | number>,
): string {
  return fillPath(path, values);
}
