/*
 * Renders the notes box and, if both the state and the prop allow it, a button that asks for AI
 * notes. A click only dispatches a request; the text arrives through the store, and an effect
 * hands it to the same onChange as typing. While a request runs the textarea is disabled, so
 * typing cannot compete with the incoming text. The notes belong to the parent, the generated text
 * and its loaded mark to the store.
 */
import { css } from '@emotion/css';
import { useEffect, useEffectEvent } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import { StrellTooltip } from '#kit/react/tooltip';
import { AgentStatus, InteractionType } from '../../../model';
import {
  AiNotesError,
  aiClassificationAgentNotesActions as aiNotes,
  classificationActions,
  selectAiAgentNotes,
  selectClassificationCallId,
  selectCurrentStatusName,
  selectIsAiNotesEnabled,
  selectIsAiNotesLoading,
  selectIsConnectionError,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { startAtEnd, useLocalizedStrings } from '../../../ui';
import { isNotesLengthValid, MAX_NOTES_LENGTH } from '../validity';
import { ClassificationField } from './fields';
import { aiGenerateNotesStrings, interactionNotesStrings } from './notes.strings';

/**
 * The doubled selector outweighs rules with a single class, in whatever order the styles are
 * loaded.
 */
const area = css({ '&&': { minHeight: 72, resize: 'none', fieldSizing: 'content' } });
const line = css({ display: 'flex', alignItems: 'center', gap: 4 });
const generate = css({ width: 'fit-content', marginTop: 8 });

function AiGenerateNotesButton() {
  const { strings } = useLocalizedStrings(aiGenerateNotesStrings);
  const { aiNotesRequested, generatedNotesResult } = useAppSelector(selectAiAgentNotes);
  const callId = useAppSelector(selectClassificationCallId);
  const isLoading = useAppSelector(selectIsAiNotesLoading);
  const isOffline = useAppSelector(selectIsConnectionError);
  const dispatch = useAppDispatch();
  // The order sets the priority: outside wrap-up the first text wins, even if notes were generated
  // already. The first entry that is not falsy blocks the request and becomes the tooltip.
  const obstacle = [
    useAppSelector(selectCurrentStatusName) !== AgentStatus.BusyWrappingUp && strings.tooltipEndCallAlert,
    generatedNotesResult.value && strings.tooltipGenerationLimitAlert,
    aiNotesRequested.errorData?.code === AiNotesError.InvalidCallLength && strings.tooltipInvalidCallLengthAlert,
  ].find(Boolean);

  // A missing call id or a lost connection blocks the request as well, but adds no tooltip.
  const canRequest = callId && !isOffline && !obstacle;

  function request() {
    // The aria-disabled attribute does not stop clicks by itself, so the check is needed here;
    // isLoading prevents a second request while one runs.
    if (!canRequest || isLoading) return;
    dispatch(aiNotes.requestToGenerateAINotes({ callId, typeId: InteractionType.IncomingCall }));
    dispatch(classificationActions.setClassificationEdited(true));
  }

  return (
    <StrellTooltip content={obstacle} maxWidth={215}>
      <div className={generate}>
        <StrellButton
          qaIdentifier="ai-generate-notes-button"
          type="secondary"
          size="narrow"
          icon="ic-sparkles-16"
          text={strings.generateButtonText}
          loading={isLoading}
          // Not `disabled`, which would drop the focus when the notes arrive.
          aria-disabled={!canRequest}
          onClick={request}
        />
      </div>
    </StrellTooltip>
  );
}

interface NotesProps {
  notes: string;
  onChange(notes: string): void;
}

function AiNotes({ notes, onChange }: NotesProps) {
  const { strings } = useLocalizedStrings(interactionNotesStrings);
  const { value: generated, areLoaded } = useAppSelector(selectAiAgentNotes).generatedNotesResult;
  const dispatch = useAppDispatch();
  // Sees the notes and onChange of the latest render without making them dependencies, which would
  // run the effect on each keystroke. Existing notes are kept: 'Called back' and a generated
  // 'Refund agreed' are joined with a blank line between them.
  const takeOver = useEffectEvent((text: string) => {
    dispatch(aiNotes.loadGeneratedNotes());
    onChange(notes ? `${notes}\n\n${text}` : text);
  });
  useEffect(() => {
    // The mark is read from the store, so it outlives an unmount and text already marked is not
    // added again.
    if (generated && !areLoaded) takeOver(generated);
  }, [generated, areLoaded]);

  return (
    <>
      {isNotesLengthValid(notes) ? (
        generated && (
          <span id="generated-notes-warning" className="strell-caption strell-muted" role="status">
            {strings.generatedContentAlert}
          </span>
        )
      ) : (
        <span id="notes-char-limit-error" className={`strell-field__error ${line}`} role="alert">
          <StrellIcon type="ic-error-alert-16" />
          {strings.formatString(strings.notesCharLimitReached, MAX_NOTES_LENGTH)}
        </span>
      )}
      <AiGenerateNotesButton />
    </>
  );
}

export function InteractionNotesField({
  required,
  showAINotes,
  ...text
}: NotesProps & { required: boolean; showAINotes?: boolean }) {
  const { strings } = useLocalizedStrings(interactionNotesStrings);
  // The selectors stand on the left because hooks must run on every render; a false prop in front
  // would skip them.
  const hasAi = useAppSelector(selectIsAiNotesEnabled) && Boolean(showAINotes);
  const isGenerating = useAppSelector(selectIsAiNotesLoading) && hasAi;
  // Without AI the browser stops typing at 256 characters. With AI there is no such stop, and the
  // notes are marked invalid from 1001 characters on.
  return (
    <ClassificationField
      id="interaction-notes"
      label={strings.interactionNotes}
      required={required}
      htmlFor="interaction-notes-input"
    >
      <textarea
        ref={startAtEnd}
        id="interaction-notes-input"
        className={`strell-input ${area}`}
        rows={3}
        dir="auto"
        required={required}
        maxLength={hasAi ? undefined : 256}
        disabled={isGenerating}
        aria-invalid={hasAi && !isNotesLengthValid(text.notes)}
        value={text.notes}
        onChange={({ target }) => text.onChange(target.value)}
      />
      {hasAi && <AiNotes {...text} />}
    </ClassificationField>
  );
}
