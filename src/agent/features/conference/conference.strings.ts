/*
 * Holds the texts for a failed removal and a failed dial, translated for each locale in the
 * tables. The views read them through useLocalizedStrings. One English object serves en and en-GB
 * alike and gives the type of its table, so a new text starts there.
 */
import type { StringTable } from '../../model';

const attendeeRemovalError = { failedToRemoveAttendee: 'Failed to remove attendee' };

/**
 * Used by the error boundary around the attendees.
 */
export const attendeeRemovalErrorStrings: StringTable<typeof attendeeRemovalError> = {
  en: attendeeRemovalError,
  'en-GB': attendeeRemovalError,
  nl: { failedToRemoveAttendee: 'De deelnemer kon niet worden verwijderd' },
  de: { failedToRemoveAttendee: 'Der Teilnehmer konnte nicht entfernt werden' },
  it: { failedToRemoveAttendee: 'Impossibile rimuovere il partecipante' },
  fr: { failedToRemoveAttendee: 'Impossible de retirer le participant' },
  ja: { failedToRemoveAttendee: '参加者を削除できませんでした' },
  es: { failedToRemoveAttendee: 'No se ha podido quitar al participante' },
};

const conferenceFailure = { failedToPrepareCaller: 'Failed to prepare caller' };

/**
 * Shown by ConferenceFailureHandler in place of the call's view; a failed merge goes through
 * showError instead.
 */
export const conferenceFailureStrings: StringTable<typeof conferenceFailure> = {
  en: conferenceFailure,
  'en-GB': conferenceFailure,
  nl: { failedToPrepareCaller: 'De beller kon niet worden voorbereid' },
  de: { failedToPrepareCaller: 'Der Anrufer konnte nicht vorbereitet werden' },
  it: { failedToPrepareCaller: 'Impossibile preparare il chiamante' },
  fr: { failedToPrepareCaller: 'Impossible de préparer l’appelant' },
  ja: { failedToPrepareCaller: '通話相手を準備できませんでした' },
  es: { failedToPrepareCaller: 'No se ha podido preparar al interlocutor' },
};
