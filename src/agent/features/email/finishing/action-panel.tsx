/*
 * Draws the bar of actions that finish an e-mail, with its controls chosen by the active tab. The
 * obstacle hooks turn an unmet requirement into a disabled button and a tooltip with the reason,
 * and the buttons dispatch their action with the mail's id from the store. Releasing and going on
 * to the queues pass through the guard for unsaved progress, while the final send to a queue
 * dispatches directly.
 */
import { css } from '@emotion/css';
import type { ComponentType } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import { AgentRoute, type StatusOption } from '../../../model';
import {
  agentStatusActions,
  emailActions,
  type RootState,
  selectActiveTab,
  selectAllowRoutingToSuspendedEmails,
  selectAllowSendToQueues,
  selectIsClassificationEnabled,
  selectIsClassificationSatisfied,
  selectIsConnectionError,
  selectIsEmailAnswered,
  selectKessaInterop,
  selectMailId,
  selectSendToQueue,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { subtleBorder } from '../../../ui';
import { ReleaseButton } from '../../status';
import { useUnsavedProgressGuard } from '../frame/unsaved-progress';
import { useEmailTranslations } from '../texts';
import { SuspendEmailDialog } from './suspend-dialog';

/** A lost connection explains itself in the error bar. */
function useObstacle(reason: string | false) {
  const isOffline = useAppSelector(selectIsConnectionError);
  // A reason of false means no obstacle. Online, a text disables the button and becomes its
  // tooltip; offline, the button is disabled whatever the reason, and the tooltip is undefined.
  return { disabled: isOffline || reason !== false, tooltip: (!isOffline && reason) || undefined };
}

/**
 * The condition can be replaced by a looser one, as the button for the queues does. A satisfied
 * condition yields false, which is the value for no obstacle.
 */
function useClassificationObstacle(isSatisfied: (state: RootState) => boolean = selectIsClassificationSatisfied) {
  const { translations } = useEmailTranslations();
  return useObstacle(!useAppSelector(isSatisfied) && translations.FillInTheRequiredFieldsToClassify);
}

/**
 * Turns from secondary to primary once the e-mail is answered, but can be clicked before that too.
 */
function GoToClassificationButton() {
  const { translations } = useEmailTranslations();
  const host = useAppSelector(selectKessaInterop);
  const dispatch = useAppDispatch();
  function go() {
    // The store's tab decides which controls this panel shows, so it is set here as well as passed
    // to the host. The result of the host's navigation is not awaited.
    dispatch(agentStatusActions.setActiveTab(AgentRoute.EmailClassification));
    void host.navigate(AgentRoute.EmailClassification);
  }
  return (
    <StrellButton
      qaIdentifier="email-go-to-classification-button"
      type={useAppSelector(selectIsEmailAnswered) ? 'primary' : 'secondary'}
      text={translations.GoToClassification}
      disabled={useAppSelector(selectIsConnectionError)}
      onClick={go}
    />
  );
}

/**
 * Sending to a queue that is already active is enough, even while the classification is
 * incomplete.
 */
const selectMayGoToQueues = (state: RootState) =>
  selectIsClassificationSatisfied(state) || selectSendToQueue(state).sendingToQueue.isActive;

/**
 * A disabled button fires no mouse events in the browser, so the div around it gives the tooltip
 * something to react to.
 */
export function GoToSendToQueueButton() {
  const { translations } = useEmailTranslations();
  const { disabled, tooltip } = useClassificationObstacle(selectMayGoToQueues);
  const entityId = useAppSelector(selectMailId);
  const dispatch = useAppDispatch();
  const go = useUnsavedProgressGuard(() => dispatch(emailActions.setEmailSendingToQueue({ isActive: true, entityId })));
  return (
    <StrellTooltip content={tooltip}>
      <div>
        <StrellButton
          qaIdentifier="email-go-to-send-to-queue-button"
          type="secondary"
          text={translations.SendToQueue}
          disabled={disabled}
          onClick={go}
        />
      </div>
    </StrellTooltip>
  );
}

/**
 * Serves the classification tab, and also the e-mail view when classification is off. Suspending
 * and sending to a queue are each added by a setting of their own.
 */
function ReleaseControls() {
  const { translations } = useEmailTranslations();
  const entityId = useAppSelector(selectMailId);
  const dispatch = useAppDispatch();
  // Without a chosen status the action carries status undefined. The dispatch is handed to the
  // guard and not called directly, so that the guard comes first.
  const release = useUnsavedProgressGuard((status?: StatusOption) =>
    dispatch(emailActions.setEmailReleasing({ isActive: true, entityId, status })),
  );
  return (
    <>
      <ReleaseButton
        id="email-composite-release-button"
        text={translations.CloseAndGoAvailable}
        setStatusAndSaveState={release}
        {...useClassificationObstacle()}
      />
      {useAppSelector(selectAllowRoutingToSuspendedEmails) && <SuspendEmailDialog />}
      {useAppSelector(selectAllowSendToQueues) && <GoToSendToQueueButton />}
    </>
  );
}

function ReleaseToQueueButton() {
  const { translations } = useEmailTranslations();
  // A missing queue is named before a missing classification: with neither in place the tooltip
  // asks for the queue, and once one is selected it asks for the required fields. Both hooks run
  // on each render, and the choice between their results comes afterwards.
  const noQueue = useObstacle(!useAppSelector(selectSendToQueue).selectedQueue && translations.QueueIsNotSelected);
  const unclassified = useClassificationObstacle();
  const entityId = useAppSelector(selectMailId);
  const dispatch = useAppDispatch();
  return (
    <ReleaseButton
      id="email-composite-release-to-queue-button"
      text={translations.SendAndGoAvailable}
      interactionTitle={translations.SendAndSetStatusTo}
      setStatusAndSaveState={(status) => dispatch(emailActions.sendEmailToQueue({ isActive: true, entityId, status }))}
      {...(noQueue.disabled ? noQueue : unclassified)}
    />
  );
}

const bar = css({ borderTop: subtleBorder, background: 'var(--bg-default-component)' });
/**
 * Labels stay on one line, so in a narrow window whole buttons wrap to the next row, 8 px below.
 */
const row = css({
  display: 'flex',
  flexWrap: 'wrap',
  gap: '8px 16px',
  maxWidth: 1012,
  margin: '0 auto',
  padding: '12px 24px',
  whiteSpace: 'nowrap',
});

/** The ways to finish the e-mail, below the screen. The drafts have none. */
export function EmailActionPanel() {
  const { translations } = useEmailTranslations();
  // A tab without an entry gets no panel. The selector inside the map is a hook and so has to run
  // before the early return below, whatever the tab is.
  const controlsOf: Partial<Record<AgentRoute, ComponentType>> = {
    [AgentRoute.EmailView]: useAppSelector(selectIsClassificationEnabled) ? GoToClassificationButton : ReleaseControls,
    [AgentRoute.EmailClassification]: ReleaseControls,
    [AgentRoute.EmailSendToQueue]: ReleaseToQueueButton,
  };
  const tab = useAppSelector(selectActiveTab);
  // The capital letter matters: JSX would take a lowercase name for an HTML tag. Without an active
  // tab the value is falsy too, and nothing is drawn.
  const Controls = tab && controlsOf[tab];
  if (!Controls) return null;
  return (
    <section className={bar} aria-label={translations.InteractionActions}>
      <div className={row} style={{ justifyContent: tab === AgentRoute.EmailView ? 'start' : 'center' }}>
        <Controls />
      </div>
    </section>
  );
}
