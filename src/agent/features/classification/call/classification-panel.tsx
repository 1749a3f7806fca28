/*
 * Shows the classification form of the current call and lets the agent close the interaction from
 * the footer once the wrap-up has begun. The form's state is read from the store, and the footer
 * turns the validity checks made here into a working or disabled button. Closing either requests a
 * save of what was edited or leaves for the statistics page, then sets the agent's status and
 * resets the generated notes.
 */
import { AgentRoute, AgentStatus, appLogger, type StatusOption } from '../../../model';
import {
  agentStatusActions,
  aiClassificationAgentNotesActions,
  authenticationActions,
  availablePayload,
  classificationActions,
  selectClassification,
  selectCurrentStatusName,
  selectFirstCallDirection,
  selectIsAiNotesEnabled,
  selectIsAiNotesLoading,
  toAgentStatusPayload,
  transcriptsWindowActions,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { CurrentClassificationForm } from '../form/current-form';
import { isDispositionValid, isNotesLengthValid } from '../validity';
import { CallTabPanel, InteractionFooter } from './footer';

const logContext = 'Classification';

export function CallClassificationTabPanel() {
  const {
    isActive: { isActive, callId },
    isEdited,
    currentDisposition: dispositionData,
    settingsForCurrentInteraction: settings,
  } = useAppSelector(selectClassification);
  const direction = useAppSelector(selectFirstCallDirection) ?? 'inbound';
  const canSubmit = useAppSelector(selectCurrentStatusName) === AgentStatus.BusyWrappingUp;
  const hasAiNotes = useAppSelector(selectIsAiNotesEnabled);
  const areAiNotesLoading = useAppSelector(selectIsAiNotesLoading);
  const dispatch = useAppDispatch();
  // Stands below all the hooks, since React needs the same hooks in the same order on each render.
  if (!isActive) return null;

  function close(status?: StatusOption) {
    appLogger.info({ logContext, message: 'Closing interaction and going available' });
    if (callId) dispatch(transcriptsWindowActions.setTranscriptsWindowEventClose(callId));
    else appLogger.error({ logContext, message: 'Call ID is undefined when trying to notify transcripts close' });

    // The edited data travels in the action, so the save does not depend on the store keeping it.
    // With nothing edited there is nothing to save, and the page change and the clearing are
    // dispatched here instead.
    if (isEdited) {
      dispatch(
        classificationActions.saveDispositionRequested({
          callId: callId ?? '',
          dispositionData,
          direction,
          callerTypes: settings?.callerTypes,
        }),
      );
    } else {
      dispatch(agentStatusActions.setActiveTab(AgentRoute.Statistics));
      dispatch(authenticationActions.goToStatisticsPage());
      dispatch(classificationActions.clearDispositionData());
    }
    dispatch(agentStatusActions.setAgentStatus(status ? toAgentStatusPayload(status) : availablePayload()));
    dispatch(aiClassificationAgentNotesActions.reset());
  }

  // Settings that have not come yet count as an invalid form, so the button stays disabled. With
  // AI notes enabled it also waits until loading ends and the notes pass their length check;
  // without them neither is looked at.
  return (
    <CallTabPanel route={AgentRoute.Classification}>
      <CurrentClassificationForm showAINotes />
      <InteractionFooter
        id="classification"
        canSubmit={canSubmit}
        isFormValid={settings !== undefined && isDispositionValid(settings, dispositionData, isEdited)}
        isExtraFieldsValid={!hasAiNotes || (isNotesLengthValid(dispositionData.notes) && !areAiNotesLoading)}
        close={close}
      />
    </CallTabPanel>
  );
}
