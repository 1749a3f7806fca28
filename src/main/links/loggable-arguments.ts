import { withoutQuery } from '#shared/addresses/without-query';
import { StartupArgumentNames } from '#shared/startup/startup-options';

const signInSwitch = `^(-+(?:${StartupArgumentNames.AccessCode}|${StartupArgumentNames.CodeVerifier}))`;
const bareSwitch = new RegExp(`${signInSwitch}$`);
const switchWithValue = new RegExp(`${signInSwitch}=.*`, 's');

/** Keeps the two sign-in switches and drops their values, whether joined with "=" or given as the next argument. */
export function withoutSignInValues(args: readonly string[]): string[] {
  return args
    .filter((_argument, index) => !bareSwitch.test(args[index - 1] ?? ''))
    .map((argument) => argument.replace(switchWithValue, '$1'));
}

/** Drops the two sign-in switches with their values. */
export function withoutSignInSwitches(args: readonly string[]): string[] {
  return withoutSignInValues(args).filter((argument) => !bareSwitch.test(argument));
}

/** As one text, because the logger reduces a list to its length. */
export function loggableArguments(args: readonly string[]): string {
  return withoutSignInValues(args).map(withoutQuery).join(' ');
}
