/*
 * Shows what is known of the current call in a column of cards: transferred fields, extra
 * information and the summary of an earlier call. The footer below leads to classification while
 * that is enabled, and otherwise closes the interaction. Both ways out work through the store and
 * the host, so the panel keeps no state of its own.
 */
import { css } from '@emotion/css';
import { shallowEqual } from 'react-redux';
import { AgentRoute, AgentStatus, type StatusOption } from '../../../model';
import {
  agentStatusActions,
  authenticationActions,
  availablePayload,
  selectCurrentStatusName,
  selectFirstCallId,
  selectIsClassificationEnabled,
  selectIsInRouting,
  selectKessaInterop,
  selectTransferInfoData,
  toAgentStatusPayload,
  transcriptsWindowActions,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { SectionPanel, useLocalizedStrings } from '../../../ui';
import { CardColumn } from '../column';
import { callDetailsStrings } from './details.strings';
import { CallTabPanel, InteractionFooter } from './footer';
import { InformationText, selectExtraInfo } from './information-text';
import { PreviousCallSummary } from './previous-call-summary';

/**
 * pre-wrap keeps the line breaks and runs of spaces that InformationText passes through; anywhere
 * lets a long unbroken word wrap instead of widening the card.
 */
const cards = css({ gap: 20, overflowWrap: 'anywhere', whiteSpace: 'pre-wrap', userSelect: 'text' });
/**
 * With the fixed layout the name column keeps its 30% whatever the values contain, so long values
 * wrap inside their own cell.
 */
const fields = css({
  width: '100%',
  borderCollapse: 'collapse',
  tableLayout: 'fixed',
  'th, td': { padding: '4px 0', verticalAlign: 'top' },
  th: { width: '30%', paddingRight: 16, color: 'var(--text-muted)', fontWeight: 400, textAlign: 'start' },
  td: { fontWeight: 600 },
});

/**
 * A missing and an empty list both render nothing, so a call without transfer data shows no empty
 * card. fieldId is the row key and has to be unique within the list.
 */
function TransferInformation({ title }: { title: string }) {
  const items = useAppSelector(selectTransferInfoData);
  if (!items?.length) return null;
  return (
    <div>
      <SectionPanel id="transfer-info" title={title}>
        <table className={fields}>
          <tbody>
            {items.map(({ fieldId, fieldName, data }) => (
              <tr key={fieldId} data-qa="transfer-info-row">
                <th scope="row" data-qa="transfer-info-row-name">
                  {fieldName}
                </th>
                <td data-qa="transfer-info-row-value" dir="auto">
                  {data}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </SectionPanel>
    </div>
  );
}

/** What the agent should know of the caller, from the first ring to the end of the wrap-up. */
export function CallDetailsTabPanel() {
  const { strings } = useLocalizedStrings(callDetailsStrings);
  const isWrappingUp = useAppSelector(selectCurrentStatusName) === AgentStatus.BusyWrappingUp;
  const isInRouting = useAppSelector(selectIsInRouting);
  const callId = useAppSelector(selectFirstCallId);
  const host = useAppSelector(selectKessaInterop);
  const dispatch = useAppDispatch();

  // Saves no disposition: the footer uses this only when goToClassification is absent, that is,
  // when classification is disabled. A missing call id skips just the transcripts event; the
  // status and page changes still follow.
  function close(status?: StatusOption) {
    if (callId) dispatch(transcriptsWindowActions.setTranscriptsWindowEventClose(callId));
    dispatch(agentStatusActions.setAgentStatus(status ? toAgentStatusPayload(status) : availablePayload()));
    dispatch(agentStatusActions.setActiveTab(AgentRoute.Statistics));
    dispatch(authenticationActions.goToStatisticsPage());
  }
  // The active tab in the store and the route in the host are set separately, so both have to name
  // the same route. The navigation is not awaited.
  function goToClassification() {
    dispatch(agentStatusActions.setActiveTab(AgentRoute.Classification));
    void host.navigate(AgentRoute.Classification);
  }

  // selectExtraInfo builds a new object on each run; shallowEqual compares its fields and so
  // spares a render after unrelated store changes. The selectors called inside the markup run on
  // each render, which keeps the hook order. Closing also needs routing to be over, even during
  // the wrap-up.
  return (
    <CallTabPanel route={AgentRoute.CallDetails}>
      <CardColumn className={cards} autotest-selector="call-details-bar">
        <TransferInformation title={strings.transferInformation} />
        <div>
          <SectionPanel id="call-details" title={strings.callInformation}>
            <p dir="auto">
              <InformationText {...useAppSelector(selectExtraInfo, shallowEqual)} fallback={strings.noInfo} />
            </p>
          </SectionPanel>
        </div>
        <PreviousCallSummary />
      </CardColumn>
      <InteractionFooter
        id="call-details"
        canSubmit={isWrappingUp && !isInRouting}
        goToClassification={useAppSelector(selectIsClassificationEnabled) ? goToClassification : undefined}
        close={close}
      />
    </CallTabPanel>
  );
}
