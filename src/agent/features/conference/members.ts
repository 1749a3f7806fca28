import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import { ConferenceApi } from '../../backend';
import { pushCallBarState } from '../../host';
import {
  CallMode,
  type ConferenceMember,
  type Destination,
  isAgentDestination,
  isCompanyOrContactCenterDestination,
  requireSessionId,
} from '../../model';
import {
  callConferenceActions as actions,
  callStateActions,
  selectConferenceParticipants,
  selectDestinations,
  selectFirstCallMode,
  selectIsGuestExpected,
} from '../../state';
import { callLog, reportRefusal } from '../calls';
import { conferenceLog } from './conference-log';

const attemptsAfterJoin = 5;
const longestPauseMs = 5000;

function numbersOf(destination: Destination): (string | undefined)[] {
  if (isAgentDestination(destination)) return [destination.number];
  return isCompanyOrContactCenterDestination(destination) ? (destination.numbers ?? []).map(({ value }) => value) : [];
}

const withoutPlus = (number?: string) => number?.replace('+', '');

export function nameMember(member: ConferenceMember, destinations: readonly Destination[]): ConferenceMember {
  if (member.isOrganizer) return member;
  const number = withoutPlus(member.number);
  const known = number && destinations.find((destination) => numbersOf(destination).map(withoutPlus).includes(number));
  return { ...member, name: known ? known.name : undefined };
}

/** Who is alone with the caller again is on a plain call, and who has guests, though a join seemed to fail, is not. */
function* followMembers(count: number) {
  const mode = yield* select(selectFirstCallMode);
  if (count > 2) {
    if (mode === CallMode.Active) yield* put(callStateActions.backToConference());
    if (mode === CallMode.StartingConference) yield* put(callStateActions.setConferenceSelecting());
  } else if (count === 2 && !(yield* select(selectIsGuestExpected))) {
    if (mode === CallMode.OnConference) yield* put(callStateActions.backToCall());
    if (mode === CallMode.ConferenceSelecting) yield* put(callStateActions.setConferenceMode());
  }
}

export function* getConferenceMembers() {
  try {
    yield* put(actions.conferenceMembersRequested());
    const members = yield* call(ConferenceApi.get, requireSessionId());
    const destinations = yield* select(selectDestinations);
    yield* put(actions.conferenceMembersSucceeded(members.map((member) => nameMember(member, destinations))));
    yield* followMembers(members.length);
    yield* call(pushCallBarState);
  } catch (error) {
    callLog.error('Error in getConferenceMembers', error);
    yield* put(actions.conferenceMembersFailed());
  }
}

/** The list may lag behind a join, and only one that has named the guests tells later that they have gone. */
export function* getJoinedMembers() {
  for (let attempts = 1; attempts <= attemptsAfterJoin; attempts++) {
    yield* getConferenceMembers();
    if (!(yield* select(selectIsGuestExpected))) return;
    yield* delay(growingPause(attempts, longestPauseMs));
  }
}

/** Somebody may have hung up during a cut. */
export function* refreshConference() {
  if ((yield* select(selectFirstCallMode)) === CallMode.OnConference) yield* getConferenceMembers();
}

/** Whatever comes of it, the list then shows what the backend holds. */
export function* removeConferenceMember({ payload: memberId }: PayloadAction<string>) {
  try {
    conferenceLog.info(`Remove conference member ${memberId}`);
    yield* call(ConferenceApi.remove, requireSessionId(), memberId);
    yield* call(getConferenceMembers);
    yield* put(actions.conferenceMemberRemovalSucceeded());
    conferenceLog.info(`Removed conference member ${memberId}`);
  } catch (error) {
    conferenceLog.error(`Failed to remove conference member ${memberId}`, error);
    yield* call(getConferenceMembers);
    yield* put(actions.conferenceMemberRemovalFailed());
    // One who had hung up already is gone from the list, as the agent wanted.
    if ((yield* select(selectConferenceParticipants)).some(({ id }) => id === memberId)) yield* reportRefusal(error);
  }
}
