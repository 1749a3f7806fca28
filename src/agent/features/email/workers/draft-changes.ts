/*
 * Turns a draft kind's update actions into two independent streams of work: one stores the changed
 * fields through the e-mail service, the other checks the recipients' addresses. Each worker has a
 * queue of its own and handles one change at a time. Their verdicts meet in the same header
 * validation, under `common` for storing and `address` for the check. Fields that could not be
 * stored are recorded for retry; the send dispatches them again as an ordinary update and waits
 * for the completion action put here.
 */
import { buffers, type Channel, channel } from 'redux-saga';
import { call, put, select, take, takeEvery } from 'typed-redux-saga';
import { getRecordKeys } from '#shared/values/records';
import { DraftUpdateFailure, emailService } from '../../../backend';
import {
  ADDRESS_VALIDATION_ACTION,
  type DraftFields,
  type DraftHeaderName,
  type EmailAddress,
  type HeaderValidation,
} from '../../../model';
import { emailActions, selectAddressesValidation } from '../../../state';
import { type DraftKind, draftOf } from './draft-kinds';

interface Change {
  draftId: string;
  fields: Partial<DraftFields>;
}

/**
 * Asked again after a request, since the agent may have moved to another draft while it ran.
 */
export function* isCurrentDraft(kind: DraftKind, draftId: string) {
  return (yield* draftOf(kind)).draftId === draftId;
}

/** Each change is tied to the draft in which it was made, so that a late one can't reach the next draft. */
function* queueChanges(kind: DraftKind) {
  // Made by hand rather than left to the channel, so that the caller can ask whether changes are
  // still waiting. It grows instead of dropping any.
  const waiting = buffers.expanding<Change>();
  const queue: Channel<Change> = channel(waiting);
  // The listener runs beside the caller's loop, so a change made during a request is queued and
  // not missed.
  yield* takeEvery(kind.update.type, function* (action) {
    const { draftId } = yield* draftOf(kind);
    if (draftId && kind.update.match(action)) queue.put({ draftId, fields: action.payload });
  });
  return { queue, waiting };
}

/** A verdict on an earlier value would stop every send, with nothing left for the agent to correct. */
function* forgetVerdicts({ draftId, fields }: Change, verdict: keyof HeaderValidation) {
  // Clears one sort of verdict for the headers in the change: with `to` and `htmlBody` changed, a
  // single action goes out, for `to`. The body is no header and is skipped.
  for (const headerName of getRecordKeys(fields as DraftFields)) {
    if (headerName === 'htmlBody') continue;
    const validation = { [verdict]: { invalid: false } };
    yield* put(emailActions.updateDraftHeaderValidation({ draftId, headerName, validation }));
  }
}

function* storeChange(kind: DraftKind, { draftId, fields }: Change) {
  try {
    const verdicts = yield* call(emailService.updateDraft, draftId, fields);
    // The answer for a draft that has been left is dropped, so its verdicts don't show up in the
    // next one.
    if (!(yield* isCurrentDraft(kind, draftId))) return;
    yield* put(emailActions.removeEmailErrorFromRetry(fields));
    for (const headerName of getRecordKeys(verdicts as Required<typeof verdicts>)) {
      yield* put(
        emailActions.updateDraftHeaderValidation({ draftId, headerName, validation: { common: verdicts[headerName] } }),
      );
    }
  } catch (error) {
    const description = 'Updating email draft is failed';
    yield* put(
      emailActions.setEmailActionError({ entityId: draftId, actionName: 'Updating email draft', description, error }),
    );
    if (!(yield* isCurrentDraft(kind, draftId))) return;
    yield* forgetVerdicts({ draftId, fields }, 'common');
    // Earlier entries for these fields go first, then the new failure is recorded. A
    // DraftUpdateFailure brings its own account of what failed; after any other error all fields
    // of the change count as not stored.
    yield* put(emailActions.removeEmailErrorFromRetry(fields));
    yield* put(
      emailActions.setEmailErrorsForRetry(error instanceof DraftUpdateFailure ? error.emailHeadersErrors : fields),
    );
  }
}

/** Stores a draft's changes one after another. What fails is kept for the send, and holds up no later change. */
export function* draftHeaderUpdater(kind: DraftKind) {
  const { queue, waiting } = yield* queueChanges(kind);
  while (true) {
    const change = yield* take(queue);
    const entityId = change.draftId;
    if (yield* isCurrentDraft(kind, entityId)) {
      yield* put(emailActions.setEmailUpdatingDraft({ isActive: true, entityId }));
      yield* storeChange(kind, change);
    }
    // Put for stored, failed and skipped changes alike, because retryFailedDraftChanges waits for
    // it and would hang without it.
    yield* put(emailActions.retryEmailHeadersCompleted());
    // The change in work has left the buffer already, so this asks about later ones. With three
    // changes queued, the flag stays up through the first two and falls after the third.
    if (waiting.isEmpty()) yield* put(emailActions.setEmailUpdatingDraft({ isActive: false, entityId }));
  }
}

function* validateHeaderAddresses(draftId: string, headerName: DraftHeaderName, addresses: EmailAddress[]) {
  yield* put(emailActions.setValidationInProgress());
  const cache = new Map(Object.entries(yield* select(selectAddressesValidation)));
  // Only addresses cached as valid are spared a request. With A cached as valid, B as invalid and
  // C unknown, `known` holds A, while B, marked invalid, and C are sent to the service.
  const known = addresses.flatMap(({ address }) => cache.get(address) ?? []).filter(({ invalid }) => !invalid);
  const toAsk = addresses
    .filter(({ address }) => cache.get(address)?.invalid !== false)
    .map((entry) =>
      cache.has(entry.address) ? { address: entry.address, name: entry.address, invalid: true } : entry,
    );
  const verdicts = [...known, ...(yield* call(emailService.validateEmailAddresses, toAsk))];

  // One verdict stands for the whole header: the first invalid one, or a plain valid one if there
  // is none.
  const address = verdicts.find(({ invalid }) => invalid) ?? { invalid: false };
  yield* put(emailActions.updateDraftHeaderValidation({ draftId, headerName, validation: { address } }));
  yield* put(emailActions.updateAddressesValidation(Object.fromEntries(verdicts.map((one) => [one.entityId, one]))));
}

export function* draftAddressValidator(kind: DraftKind) {
  // A queue apart from that of draftHeaderUpdater, so a slow address check doesn't hold up
  // storing.
  const { queue } = yield* queueChanges(kind);
  while (true) {
    const { draftId, fields } = yield* take(queue);
    try {
      for (const header of ['to', 'carbonCopy', 'blindCarbonCopy'] as const) {
        // An emptied list still counts as present, so clearing a field replaces its old verdict
        // too.
        if (fields[header]) yield* validateHeaderAddresses(draftId, header, fields[header]);
      }
    } catch (error) {
      // Caught inside the loop, so that one failed check doesn't end the validator for later
      // changes.
      yield* forgetVerdicts({ draftId, fields }, 'address');
      const description = 'Email address validation is failed';
      yield* put(
        emailActions.setEmailActionError({
          entityId: draftId,
          actionName: ADDRESS_VALIDATION_ACTION,
          description,
          error,
        }),
      );
    }
  }
}
