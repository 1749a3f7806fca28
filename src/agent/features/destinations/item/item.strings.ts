/*
 * Holds the words that destination rows show, in one table for each group of labels. The English
 * object of a group comes first, because its type sets the keys of the table, and the same object
 * serves 'en' and 'en-GB'. Components look the words up by key, in part with keys that come from
 * the data at run time.
 */
import type { StringTable } from '../../../model';

/**
 * Both English entries share this object, so a change here reaches the two of them.
 */
const destinationItem = { remove: 'Remove', avatar: 'Avatar' };

/**
 * 'remove' is the button's text and also the start of its accessible label, followed by the
 * attendee's name, so it has to read well in front of a name.
 */
export const destinationItemStrings: StringTable<typeof destinationItem> = {
  en: destinationItem,
  'en-GB': destinationItem,
  nl: { remove: 'Verwijderen', avatar: 'Avatar' },
  de: { remove: 'Entfernen', avatar: 'Avatar' },
  it: { remove: 'Rimuovi', avatar: 'Avatar' },
  fr: { remove: 'Retirer', avatar: 'Avatar' },
  ja: { remove: '削除', avatar: 'アバター' },
  es: { remove: 'Quitar', avatar: 'Avatar' },
};

/**
 * These labels stand in for a description, as queues and IVRs are described by their kind alone.
 */
const destinationTypeLabel = { ivr: 'IVR', queues: 'Queue' };

/**
 * The other languages take 'ivr' from the English object, so the abbreviation is kept in one
 * place; only the queue is translated.
 */
export const destinationTypeLabelStrings: StringTable<typeof destinationTypeLabel> = {
  en: destinationTypeLabel,
  'en-GB': destinationTypeLabel,
  nl: { ivr: destinationTypeLabel.ivr, queues: 'Wachtrij' },
  de: { ivr: destinationTypeLabel.ivr, queues: 'Warteschlange' },
  it: { ivr: destinationTypeLabel.ivr, queues: 'Coda' },
  fr: { ivr: destinationTypeLabel.ivr, queues: 'File d’attente' },
  ja: { ivr: destinationTypeLabel.ivr, queues: 'キュー' },
  es: { ivr: destinationTypeLabel.ivr, queues: 'Cola' },
};

/**
 * Two sorts of keys share this object: the lower-case ones are types of a phone number, the
 * capitalized ones categories of a search match. They must equal the values in the data letter for
 * letter, because the lookup casts its key and a miss silently shows the 'landline' label.
 */
const searchMatchLabel = {
  extension: 'Ext',
  mobile: 'Mobile',
  landline: 'Phone',
  Email: 'Email',
  TeamName: 'Team',
  JobTitle: 'Job title',
  Department: 'Department',
  Location: 'Location',
};

/**
 * The component adds the colon and the space, as in 'Mobil: +447700900417', so the labels
 * themselves end without one.
 */
export const searchMatchLabelStrings: StringTable<typeof searchMatchLabel> = {
  en: searchMatchLabel,
  'en-GB': searchMatchLabel,
  nl: {
    extension: 'Toestel',
    mobile: 'Mobiel',
    landline: 'Telefoon',
    Email: 'E-mail',
    TeamName: 'Team',
    JobTitle: 'Functie',
    Department: 'Afdeling',
    Location: 'Locatie',
  },
  de: {
    extension: 'Durchwahl',
    mobile: 'Mobil',
    landline: 'Telefon',
    Email: 'E-Mail',
    TeamName: 'Team',
    JobTitle: 'Position',
    Department: 'Abteilung',
    Location: 'Standort',
  },
  it: {
    extension: 'Int.',
    mobile: 'Cellulare',
    landline: 'Telefono',
    Email: 'E-mail',
    TeamName: 'Team',
    JobTitle: 'Qualifica',
    Department: 'Reparto',
    Location: 'Sede',
  },
  fr: {
    extension: 'Poste',
    mobile: 'Mobile',
    landline: 'Téléphone',
    Email: 'E-mail',
    TeamName: 'Équipe',
    JobTitle: 'Fonction',
    Department: 'Service',
    Location: 'Site',
  },
  ja: {
    extension: '内線',
    mobile: '携帯電話',
    landline: '電話',
    Email: 'メール',
    TeamName: 'チーム',
    JobTitle: '役職',
    Department: '部署',
    Location: '勤務地',
  },
  es: {
    extension: 'Ext.',
    mobile: 'Móvil',
    landline: 'Teléfono',
    Email: 'Correo',
    TeamName: 'Equipo',
    JobTitle: 'Cargo',
    Department: 'Departamento',
    Location: 'Ubicación',
  },
};

/**
 * Follows the name of the original caller in muted type. The brackets belong to the text, while
 * the space before them comes from the component.
 */
const conferenceAttendee = { originalCallerCallee: '(original caller/callee)' };

/**
 * Keeping the brackets in the strings lets Japanese use its full-width ones.
 */
export const conferenceAttendeeStrings: StringTable<typeof conferenceAttendee> = {
  en: conferenceAttendee,
  'en-GB': conferenceAttendee,
  nl: { originalCallerCallee: '(oorspronkelijke beller/gebelde)' },
  de: { originalCallerCallee: '(ursprünglicher Anrufer/Angerufener)' },
  it: { originalCallerCallee: '(chiamante/chiamato originale)' },
  fr: { originalCallerCallee: '(appelant/appelé initial)' },
  ja: { originalCallerCallee: '（最初の発信者/着信者）' },
  es: { originalCallerCallee: '(interlocutor original)' },
};
