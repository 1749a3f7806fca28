import { withoutSignInSwitches } from '../links/loggable-arguments';
import { looksLikeLink } from '../links/parse-link';

/** A link or an access code was meant for the start that brought it. */
export function argumentsOfNextRun(args: readonly string[]): string[] {
  return withoutSignInSwitches(args).filter((argument) => !looksLikeLink(argument));
}
