/*
 * Gathers the presences that come along with merged destinations and stores them in a single
 * update, keyed like the destinations.
 */
import { put } from 'typed-redux-saga';
import { type Destination, getDestinationKey, hasPresence, isAgentDestination, type Presence } from '../../model';
import { callDestinationsActions as actions } from '../../state';

/** The host knows a person's presence better than an agent's availability tells it. */
const sourcePriority = { host: 10, availability: 0 };

/**
 * A reported presence goes first. An agent without one is judged by availability, at a lower
 * priority; others give undefined and are skipped.
 */
function presenceOf(destination: Destination): Presence | undefined {
  const { presence, available } = destination;
  if (presence && hasPresence(destination)) return { ...presence, sourcePriority: sourcePriority.host };
  if (isAgentDestination(destination))
    return { status: available ? 'online' : 'busy', sourcePriority: sourcePriority.availability };
}

export function* collectDestinationPresences({ payload }: ReturnType<typeof actions.mergeDestinations>) {
  const presences = new Map<string, Presence>();
  for (const destination of payload.destinations ?? []) {
    const presence = presenceOf(destination);
    if (presence) presences.set(getDestinationKey(destination), presence);
  }
  // No action is sent when nothing was gathered. For a repeated key the last presence counts.
  if (presences.size > 0) yield* put(actions.updatePresences(Object.fromEntries(presences)));
}
