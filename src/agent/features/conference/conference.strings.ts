import type { StringTable } from '../../model';

const attendeeRemovalError = { failedToRemoveAttendee: 'Failed to remove attendee' };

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

const conferenceFailure = {
  failedToPrepareCaller: 'Failed to prepare caller',
  failedToAddMemberToConference: 'Failed to add member to conference. Please try again.',
};

export const conferenceFailureStrings: StringTable<typeof conferenceFailure> = {
  en: conferenceFailure,
  'en-GB': conferenceFailure,
  nl: {
    failedToPrepareCaller: 'De beller kon niet worden voorbereid',
    failedToAddMemberToConference: 'De deelnemer kon niet aan de vergadering worden toegevoegd. Probeer het opnieuw.',
  },
  de: {
    failedToPrepareCaller: 'Der Anrufer konnte nicht vorbereitet werden',
    failedToAddMemberToConference:
      'Der Teilnehmer konnte der Konferenz nicht hinzugefügt werden. Bitte versuchen Sie es erneut.',
  },
  it: {
    failedToPrepareCaller: 'Impossibile preparare il chiamante',
    failedToAddMemberToConference: 'Impossibile aggiungere il partecipante alla conferenza. Riprova.',
  },
  fr: {
    failedToPrepareCaller: 'Impossible de préparer l’appelant',
    failedToAddMemberToConference: 'Impossible d’ajouter le participant à la conférence. Veuillez réessayer.',
  },
  ja: {
    failedToPrepareCaller: '通話相手を準備できませんでした',
    failedToAddMemberToConference: '会議にメンバーを追加できませんでした。もう一度お試しください。',
  },
  es: {
    failedToPrepareCaller: 'No se ha podido preparar al interlocutor',
    failedToAddMemberToConference: 'No se ha podido añadir al participante a la conferencia. Inténtelo de nuevo.',
  },
};
