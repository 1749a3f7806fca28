/*
 * Lays out a call's screen and the footer that ends the interaction. The panels pass in what they
 * know of the call and the form, and the footer adds the connection state from the store to decide
 * what its main button says and whether it works. That button either leads to classification or
 * closes the interaction with a chosen status; a second one asks for the live transcript.
 */
import { css } from '@emotion/css';
import type { ReactNode } from 'react';
import { StrellButton } from '#kit/react/button';
import type { AgentRoute, StatusOption } from '../../../model';
import {
  selectCanShowTranscript,
  selectCurrentStatus,
  selectFirstCallId,
  selectIsAgentAssistInsights,
  selectIsConnectionError,
  transcriptsWindowActions,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { AriaRole, subtleBorder, useLocalizedStrings } from '../../../ui';
import { ReleaseButton } from '../../status';
import { interactionFooterStrings } from './footer.strings';

function TranscriptButton() {
  const { strings } = useLocalizedStrings(interactionFooterStrings);
  const callId = useAppSelector(selectFirstCallId) ?? '';
  const canShow = useAppSelector(selectCanShowTranscript);
  const dispatch = useAppDispatch();
  // Without agent assist insights the button is left out altogether; with them it stays visible
  // and is disabled until the transcript can be shown.
  if (!useAppSelector(selectIsAgentAssistInsights)) return null;
  return (
    <StrellButton
      qaIdentifier="transcript-button"
      type="secondary"
      text={strings.showTranscriptText}
      disabled={!canShow}
      onClick={() => dispatch(transcriptsWindowActions.setTranscriptsWindowEventShow({ callId }))}
    />
  );
}

interface InteractionFooterProps {
  /**
   * Prefix for the ids: call-details gives call-details-footer for the section and
   * call-details-submit for the button.
   */
  id: string;
  /** The call is over, and its wrap-up has begun. */
  canSubmit: boolean;
  /**
   * A panel without a form leaves this out and counts as valid. When false it disables the button
   * and also changes its text.
   */
  isFormValid?: boolean;
  /**
   * Disables the button when false but leaves its text as it is.
   */
  isExtraFieldsValid?: boolean;
  /** Given while the classification is still ahead; the button then leads there. */
  goToClassification?(): void;
  /** Without a status, the agent goes Available. */
  close(status?: StatusOption): void;
}

const bar = css({ borderTop: subtleBorder, background: 'var(--bg-default-component)' });
const row = css({
  display: 'flex',
  flexWrap: 'wrap',
  gap: '8px 12px',
  maxWidth: 712,
  margin: '0 auto',
  padding: '10px 24px',
});

export function InteractionFooter({
  id,
  canSubmit,
  isFormValid = true,
  isExtraFieldsValid = true,
  goToClassification,
  close,
}: InteractionFooterProps) {
  const { strings } = useLocalizedStrings(interactionFooterStrings);
  const status = useAppSelector(selectCurrentStatus);
  // A connection error blocks leading to classification as well as closing, since both buttons
  // depend on this value.
  const isSubmittable = !useAppSelector(selectIsConnectionError) && canSubmit && isFormValid && isExtraFieldsValid;
  const closing = isFormValid ? strings.closeAndGoAvailable : strings.fillInMandatoryFields;
  const next = goToClassification ? strings.goToClassification : closing;
  // The end of the call outranks the rest. With canSubmit false the text is closeWhenEnded; with
  // it true, goToClassification comes before the form's state, and an invalid form is mentioned
  // only when neither applies.
  const button = { qaIdentifier: `${id}-submit`, text: canSubmit ? next : strings.closeWhenEnded };
  // ReleaseButton appears only when closing is possible right now. In the other cases a plain
  // button stands in, and its onClick is undefined only while it is disabled.
  return (
    <section id={`${id}-footer`} className={bar} aria-label={strings.interactionActions} data-qa-can-submit={canSubmit}>
      <div className={row} data-skip-index={1}>
        {isSubmittable && !goToClassification ? (
          <ReleaseButton {...button} selected={status} setStatusAndSaveState={close} />
        ) : (
          <StrellButton
            {...button}
            type={isSubmittable ? 'secondary' : 'primary'}
            disabled={!isSubmittable}
            onClick={goToClassification}
          />
        )}
        <TranscriptButton />
      </div>
    </section>
  );
}

/**
 * minHeight 0 lets the column shrink below the height of its content; without it a scrolling child
 * would stretch the page instead of scrolling.
 */
const column = css({ display: 'flex', flexDirection: 'column', height: '100%', minHeight: 0 });

/** A call's screen: what scrolls, and the footer below it. */
export function CallTabPanel({ route, children }: { route: AgentRoute; children: ReactNode }) {
  // The tab that labels this panel has to carry the route followed by -tab as its id.
  return (
    <div id={`${route}-tabpanel`} className={column} role={AriaRole.Tabpanel} aria-labelledby={`${route}-tab`}>
      <main className={column}>{children}</main>
    </div>
  );
}
