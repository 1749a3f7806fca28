import { call, put, select } from 'typed-redux-saga';
import { DispositionApi } from '../../../backend';
import { appLogger, requireSessionId } from '../../../model';
import { classificationActions as actions, selectAssignedEmailInfo, selectClassification } from '../../../state';
import { applyAutoFlagToSupervisor, getClassification, saveClassification } from '../../classification';
import { reportEmailActionError } from './reports';

interface EmailInHand {
  mailId: string;
  queueId: number | null | undefined;
  sessionId: string | null | undefined;
}

export function* loadEmailClassification({ mailId, queueId, sessionId }: EmailInHand) {
  const { email: settings } = yield* getClassification({ queueId: queueId?.toString() });
  if ((settings.mode ?? 'DISABLED') === 'DISABLED') return;

  const isRequired = settings.mode === 'MANDATORY';
  yield* put(actions.setClassificationRequired(isRequired));
  yield* put(actions.setClassificationEnabled(true));
  yield* put(actions.setClassificationValid(!isRequired));
  yield* put(actions.setClassificationActive({ isActive: true, callId: mailId }));
  const stored = yield* call(DispositionApi.getEmailDispositionData, sessionId ?? requireSessionId(), mailId);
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
    const { saveDisposition } = yield* select(selectClassification);
    const isSaved = yield* saveClassification({
      channel: 'email',
      id: mailId ?? '',
      sessionId: sessionId ?? requireSessionId(),
      dispositionData: applyAutoFlagToSupervisor(saveDisposition.value ?? {}, settings),
    });
    yield* put(isSaved ? actions.saveDispositionSucceeded() : actions.saveDispositionFailed());
  } catch (error) {
    const description = 'Saving email disposition is failed';
    yield* reportEmailActionError({ entityId: mailId, actionName: 'Saving email disposition', description, error });
    yield* put(actions.saveDispositionFailed());
  }
}
