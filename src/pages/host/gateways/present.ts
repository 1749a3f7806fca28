import { assertIsDefined } from '#shared/assertions/assert';

/** A gateway's check that the registry has handed it what an operation needs. */
export function present<Api>(api: Api | undefined, message: string): Api {
  assertIsDefined(api, message);
  return api;
}
