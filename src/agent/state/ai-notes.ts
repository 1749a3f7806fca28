/*
 * Follows the making of AI notes for one interaction in two stages: the request being accepted,
 * then the notes arriving. `aiNotesRequested` and `generatedNotesResult` each have their own
 * loading flag, and a successful request hands the loading over from the first to the second.
 * Failure at either stage ends the loading and forgets the interaction, while success keeps it
 * beside the finished text.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { TranscriptionSummaryEvent } from '#shared/contact-center/transcripts';
import type { InteractionType } from '../model';
import { signal } from './reducers';
import type { RootState } from './root';

export enum ErrorKind {
  General = 'GENERAL',
  Network = 'NETWORK',
  Timeout = 'TIMEOUT',
  NotFound = 'NOT_FOUND',
}

export enum AiNotesError {
  InvalidCallLength = 'INVALID_CALL_LENGTH',
}

export interface AiNotesState {
  aiNotesRequested: { isLoading: boolean; value: boolean; errorData?: { code?: string } };
  generatedNotesResult: { isLoading: boolean; value?: string; error?: ErrorKind; areLoaded?: boolean };
  callId?: string;
  typeId?: InteractionType;
}

export interface GeneratedNotes {
  summary: string;
  actionItems?: string[];
}

const initialState: AiNotesState = {
  aiNotesRequested: { isLoading: false, value: false },
  generatedNotesResult: { isLoading: false },
};

/**
 * Makes one plain text of the summary and the numbered actions.
 */
function notesText({ summary, actionItems }: GeneratedNotes): string {
  // Tags are removed and their content stays: "<b>Refund</b> sent" becomes "Refund sent".
  const text = `AI Summary:\n${summary.replace(/<[^>]*>/g, '')}`;
  // An absent and an empty list both leave out the heading for the next actions.
  if (!actionItems?.length) return text;
  // Numbers start at 1, so the first line reads "1 - Call back".
  return `${text}\n\nNext actions:\n${actionItems.map((item, index) => `${index + 1} - ${item}`).join('\n')}`;
}

export const aiClassificationAgentNotesSlice = createSlice({
  name: 'aiClassificationAgentNotes',
  initialState,
  reducers: {
    // Returns a whole new state, so notes and errors of an earlier interaction can't show up
    // beside the new ids.
    requestToGenerateAINotes: (_state, { payload }: PayloadAction<{ callId: string; typeId: InteractionType }>) => ({
      aiNotesRequested: { isLoading: true, value: false },
      generatedNotesResult: { isLoading: false },
      callId: payload.callId,
      typeId: payload.typeId,
    }),
    requestToGenerateAINotesSucceeded(state) {
      // Both flags change in one action, so `selectIsAiNotesLoading` stays true without a gap
      // between the stages.
      state.generatedNotesResult = { isLoading: true };
      state.aiNotesRequested = { isLoading: false, value: true };
    },
    // The returned state has no `callId` or `typeId`, which drops them.
    requestToGenerateAINotesFailed: (_state, { payload }: PayloadAction<{ code?: string }>) => ({
      aiNotesRequested: { isLoading: false, value: false, errorData: payload },
      generatedNotesResult: { isLoading: false, value: '' },
    }),
    generatedNotesSuccessfully(state, { payload }: PayloadAction<GeneratedNotes>) {
      // A new object, so an earlier error and the `areLoaded` mark go as well.
      state.generatedNotesResult = { isLoading: false, value: notesText(payload) };
      state.aiNotesRequested.isLoading = false;
    },
    generatedNotesError(state) {
      // The cause is not passed on: a failure at this stage is stored as General.
      state.generatedNotesResult = { isLoading: false, error: ErrorKind.General };
      state.aiNotesRequested.isLoading = false;
      state.callId = undefined;
      state.typeId = undefined;
    },
    loadGeneratedNotes(state) {
      // Only sets a mark; the text stays available. The next request or result removes it.
      state.generatedNotesResult.areLoaded = true;
    },
    generatedNotesEnded: signal<TranscriptionSummaryEvent>(),
    reset: () => initialState,
  },
});

export const aiClassificationAgentNotesActions = aiClassificationAgentNotesSlice.actions;

/**
 * The root state's key is spelled differently from the slice's name, so searching for one won't
 * find the other.
 */
export const selectAiAgentNotes = (state: RootState) => state.classificationAIAgentNotes;
/**
 * True during either stage, so a caller need not know which one is running.
 */
export const selectIsAiNotesLoading = ({ classificationAIAgentNotes: notes }: RootState) =>
  notes.aiNotesRequested.isLoading || notes.generatedNotesResult.isLoading;
