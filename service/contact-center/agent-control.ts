/*
 * Builds controls that act for one agent. It adds an agent field to the declared ones, turns the
 * choice into a session and hands that to `run`, which therefore starts only with a session
 * present.
 */
import { control, type Outcome } from '../controls/control';
import { choice, type Fields, type ValuesOf } from '../controls/fields';
import { Refusal } from '../http/refusal';
import type { State } from '../state';
import type { Session } from './center/session';

const agentField = choice('Agent', ['signed-in', 'agent', 'supervisor']);

/** A control that acts on an agent's session. */
export function agentControl<Of extends Fields>(
  declared: Parameters<typeof control<Of>>[0],
  run: (values: ValuesOf<Of>, session: Session, state: State) => Outcome,
) {
  return control({ ...declared, fields: { ...declared.fields, agent: agentField } }, (values, state) => {
    const name: typeof agentField.initial = values.agent;
    const { center } = state.contactCenter;
    // Prefers whoever signed in last, then the center's first session.
    const latest = center.agentOf(state.lastSignedIn)?.session ?? center.sessions[0];
    const session = name === 'signed-in' ? latest : center.agentOf(name)?.session;
    if (!session) throw new Refusal(409, 'That needs an agent who is signed in to the contact center.');
    return run(values, session, state);
  });
}
