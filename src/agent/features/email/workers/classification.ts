/*
 * Fills the classification state for an e-mail that is being opened, and later writes the agent's
 * edits back to the service. Loading takes the settings of the e-mail's queue, sets the flags, and
 * then puts in the stored disposition. Saving reads those flags and the disposition from the same
 * state, and ends in a succeeded or a failed action on each of its paths.
 */
import { call, delay, put, select } from 'typed-redux-saga';
import { DispositionApi, isFinalRefusal } from '../../../backend';
import { appLogger, requireSessionId } from '../../../model';
import {
  classificationActions as actions,
  selectAssignedEmailInfo,
  selectClassification,
  selectUnsavedDisposition,
} from '../../../state';
import { applyAutoFlagToSupervisor, getClassification, saveClassification } from '../../classification';
import { reportEmailActionError } from './reports';

interface EmailInHand {
  mailId: string;
  queueId: number | null | undefined;
  sessionId: string | null | undefined;
  wasSuspended?: boolean;
}

/** The e-mail opens only after the last try, so none follows a slow one. */
const patienceMs = 1500;

/**
 * An unsaved disposition in the state wins over the stored one. A suspended e-mail gets up to four
 * requests (triesLeft 3, 2, 1, 0), others get one. Failure gives undefined instead of an
 * exception, so that loading goes on.
 */
function* readDisposition(sessionId: string, mailId: string, wasSuspended = false) {
  const unsaved = yield* select(selectUnsavedDisposition, mailId);
  if (unsaved) return unsaved;
  const startedAt = performance.now();
  // Others hardly ever have notes, and must not wait for them.
  for (let triesLeft = wasSuspended ? 3 : 0; ; triesLeft--) {
    try {
      return yield* call(DispositionApi.getEmailDispositionData, sessionId, mailId);
    } catch (error) {
      // The clock starts before the first try and includes the pauses. If each request fails after
      // 400 ms, the failures come at 400, 1300 and 2200 ms, so the third is the last although a
      // try is left.
      const isLate = performance.now() - startedAt > patienceMs;
      if (triesLeft === 0 || isLate || isFinalRefusal(error)) return undefined;
      yield* delay(500);
    }
  }
}

export function* loadEmailClassification({ mailId, queueId, sessionId, wasSuspended }: EmailInHand) {
  const { email: settings } = yield* getClassification({ queueId: queueId?.toString() });
  // A missing mode counts as disabled. Nothing has been put by then, so the flags stay as they
  // were.
  if ((settings.mode ?? 'DISABLED') === 'DISABLED') return;

  const isRequired = settings.mode === 'MANDATORY';
  yield* put(actions.setClassificationRequired(isRequired));
  yield* put(actions.setClassificationEnabled(true));
  yield* put(actions.setClassificationValid(!isRequired));
  yield* put(actions.setClassificationActive({ isActive: true, callId: mailId }));
  const stored = yield* readDisposition(sessionId ?? requireSessionId(), mailId, wasSuspended);
  yield* put(actions.setSettingsForCurrentInteraction(settings));
  yield* put(actions.updateCurrentDisposition({ dispositionData: stored ?? {}, isEditedByUser: false }));
}

/** Reports its own failure: the e-mail is finished all the same. */
export function* saveEmailDisposition() {
  const { MailId: mailId, SessionId: sessionId } = yield* select(selectAssignedEmailInfo);
  const {
    isEnabled,
    isEdited,
    settingsForCurrentInteraction: settings,
    currentDisposition,
  } = yield* select(selectClassification);
  // Nothing to save counts as success, so a listener still gets its outcome.
  if (!isEnabled || !isEdited) {
    yield* put(actions.saveDispositionSucceeded());
    appLogger.info({ logContext: 'Email', message: 'Skip saving email disposition' });
    return;
  }
  try {
    yield* put(
      actions.saveEmailDispositionRequested({
        callerTypes: settings?.callerTypes,
        dispositionData: currentDisposition,
      }),
    );
    // Selected anew, because the snapshot above was taken before the request action.
    const { saveDisposition } = yield* select(selectClassification);
    const isSaved = yield* saveClassification({
      channel: 'email',
      id: mailId ?? '',
      sessionId: sessionId ?? requireSessionId(),
      dispositionData: applyAutoFlagToSupervisor(saveDisposition.value ?? {}, settings),
    });
    // A false result is put as failed without a report from here; an exception is reported as
    // well.
    yield* put(isSaved ? actions.saveDispositionSucceeded() : actions.saveDispositionFailed());
  } catch (error) {
    const description = 'Saving email disposition is failed';
    yield* reportEmailActionError({ entityId: mailId, actionName: 'Saving email disposition', description, error });
    yield* put(actions.saveDispositionFailed());
  }
}
