/*
 * Pairs a control's declaration with the code that carries it out, behind one `run` that takes
 * unchecked input. `control` checks that input against the declared fields before the callback
 * sees it. `accountControl` builds on it: it adds an account field, looks up the chosen account in
 * the state and names that account in the outcome.
 */
import type { Account } from '../accounts/account';
import { accountNames } from '../accounts/accounts';
import type { State } from '../state';
import { choice, type Fields, parseValues, type ValuesOf } from './fields';

export interface Outcome {
  message: string;
  /** Of the call, conversation, voicemail or interaction that was made. */
  id?: string;
}

interface Control<Of extends Fields> {
  title: string;
  description: string;
  action: string;
  fields: Of;
}

export function control<Of extends Fields>(
  declared: Control<Of>,
  run: (values: ValuesOf<Of>, state: State) => Outcome,
) {
  return { ...declared, run: (given: object, state: State) => run(parseValues(declared.fields, given), state) };
}

const accountField = choice('Account', ['last-signed-in', ...accountNames]);

export function accountControl<Of extends Fields>(
  declared: Control<Of>,
  run: (values: ValuesOf<Of>, account: Account) => Outcome,
) {
  // The account field is spread in last, so it replaces a declared field of the same name.
  return control({ ...declared, fields: { ...declared.fields, account: accountField } }, (values, state) => {
    const name: typeof accountField.initial = values.account;
    const account = state.accounts[name === 'last-signed-in' ? state.lastSignedIn : name];
    const { message, id } = run(values, account);
    // Counted after `run`, so listeners that `run` adds or removes are already reflected here.
    const absence = account.listeners.size === 0 ? ', not connected' : '';
    return { message: `${message} (Account: ${account.contact.id}${absence})`, id };
  });
}
