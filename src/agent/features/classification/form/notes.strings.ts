/*
 * Holds the texts of the notes field in two tables, one for the notes box and its messages, one
 * for the generate button and its tooltips. Each table maps a language code to a set of texts. The
 * English object is used in two ways: as the entry for both English codes, and as the type given
 * to StringTable. The notes field reads the texts by key, so a renamed key has to change there and
 * in each language.
 */
import type { StringTable } from '../../../model';

/**
 * The notes field fills {0} with MAX_NOTES_LENGTH, so the English text names a limit of 1000
 * characters. It appears from 1001 characters on, in place of the caution about generated content,
 * and only where AI notes are enabled.
 */
const interactionNotes = {
  interactionNotes: 'Interaction notes',
  notesCharLimitReached: 'The limit of {0} characters was reached',
  generatedContentAlert: 'AI-generated content may be inaccurate/incomplete; review before proceeding',
};

/**
 * Both English codes share one object, so an edit to it changes both. Translations may move {0} to
 * suit their word order, as the Japanese one does by starting with it, but must keep it for the
 * limit to be shown.
 */
export const interactionNotesStrings: StringTable<typeof interactionNotes> = {
  en: interactionNotes,
  'en-GB': interactionNotes,
  nl: {
    interactionNotes: 'Notities bij de interactie',
    notesCharLimitReached: 'De limiet van {0} tekens is bereikt',
    generatedContentAlert: 'Door AI gemaakte inhoud kan onjuist of onvolledig zijn; controleer deze eerst',
  },
  de: {
    interactionNotes: 'Notizen zur Interaktion',
    notesCharLimitReached: 'Die Grenze von {0} Zeichen ist erreicht',
    generatedContentAlert: 'KI-generierte Inhalte können falsch oder unvollständig sein; bitte vorher prüfen',
  },
  it: {
    interactionNotes: 'Note sull’interazione',
    notesCharLimitReached: 'È stato raggiunto il limite di {0} caratteri',
    generatedContentAlert:
      'I contenuti generati dall’IA possono essere imprecisi o incompleti; controllali prima di procedere',
  },
  fr: {
    interactionNotes: 'Notes sur l’interaction',
    notesCharLimitReached: 'La limite de {0} caractères est atteinte',
    generatedContentAlert: 'Le contenu généré par l’IA peut être inexact ou incomplet ; vérifiez-le avant de continuer',
  },
  ja: {
    interactionNotes: '対応メモ',
    notesCharLimitReached: '{0} 文字の上限に達しました',
    generatedContentAlert: 'AI が生成した内容は不正確または不完全な場合があります。続行する前に確認してください',
  },
  es: {
    interactionNotes: 'Notas de la interacción',
    notesCharLimitReached: 'Se ha alcanzado el límite de {0} caracteres',
    generatedContentAlert: 'El contenido generado por IA puede ser inexacto o incompleto; revíselo antes de continuar',
  },
};

/**
 * The tooltips belong to the obstacles that the button checks in this same order: the agent is not
 * wrapping up, a generated text exists, or the request failed with InvalidCallLength. Only the
 * first that applies is shown.
 */
const aiGenerateNotes = {
  generateButtonText: 'Generate',
  tooltipEndCallAlert: 'AI notes can only be generated when the call ends',
  tooltipGenerationLimitAlert: 'AI notes were already generated for this interaction',
  tooltipInvalidCallLengthAlert: 'AI notes unavailable for this call due to its length',
};

/**
 * These texts have no placeholders and are shown as they stand. A key added to the English object
 * reaches en-GB by itself, but has to be written out for nl, de, it, fr, ja and es.
 */
export const aiGenerateNotesStrings: StringTable<typeof aiGenerateNotes> = {
  en: aiGenerateNotes,
  'en-GB': aiGenerateNotes,
  nl: {
    generateButtonText: 'Genereren',
    tooltipEndCallAlert: 'AI-notities kunnen pas na het gesprek worden gegenereerd',
    tooltipGenerationLimitAlert: 'Er zijn al AI-notities voor deze interactie gegenereerd',
    tooltipInvalidCallLengthAlert: 'AI-notities zijn vanwege de duur niet beschikbaar voor dit gesprek',
  },
  de: {
    generateButtonText: 'Generieren',
    tooltipEndCallAlert: 'KI-Notizen können erst nach dem Anruf generiert werden',
    tooltipGenerationLimitAlert: 'Für diese Interaktion wurden bereits KI-Notizen generiert',
    tooltipInvalidCallLengthAlert: 'Wegen seiner Dauer sind für diesen Anruf keine KI-Notizen verfügbar',
  },
  it: {
    generateButtonText: 'Genera',
    tooltipEndCallAlert: 'Le note IA possono essere generate solo al termine della chiamata',
    tooltipGenerationLimitAlert: 'Le note IA sono già state generate per questa interazione',
    tooltipInvalidCallLengthAlert: 'Note IA non disponibili per questa chiamata a causa della durata',
  },
  fr: {
    generateButtonText: 'Générer',
    tooltipEndCallAlert: 'Les notes d’IA ne peuvent être générées qu’à la fin de l’appel',
    tooltipGenerationLimitAlert: 'Des notes d’IA ont déjà été générées pour cette interaction',
    tooltipInvalidCallLengthAlert: 'Notes d’IA indisponibles pour cet appel en raison de sa durée',
  },
  ja: {
    generateButtonText: '生成',
    tooltipEndCallAlert: 'AI メモは通話の終了後にのみ生成できます',
    tooltipGenerationLimitAlert: 'この対応の AI メモはすでに生成されています',
    tooltipInvalidCallLengthAlert: '通話時間のため、この通話では AI メモを利用できません',
  },
  es: {
    generateButtonText: 'Generar',
    tooltipEndCallAlert: 'Las notas de IA solo se pueden generar al finalizar la llamada',
    tooltipGenerationLimitAlert: 'Ya se generaron notas de IA para esta interacción',
    tooltipInvalidCallLengthAlert: 'Notas de IA no disponibles para esta llamada debido a su duración',
  },
};
