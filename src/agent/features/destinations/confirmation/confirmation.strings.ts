/*
 * Holds the texts of the confirmation step, one table per group of controls. Each group starts
 * from an English object, whose type gives the table its keys and which serves both English
 * locales. Components pass a table to `useLocalizedStrings` and read the texts by key. Two tables
 * are also indexed with values computed at run time, so their keys are more than labels.
 */
import type { StringTable } from '../../../model';

/**
 * Used by both panels. `makeCall` is the button's label for a conference and, with a contact, for
 * a direct call too. `error` labels the icon of an obstacle.
 */
const chosenDestination = { changeDestination: 'Change destination', makeCall: 'Make call', error: 'Error' };

/**
 * Both English locales refer to the same object, so a change to it shows in both. A British
 * wording needs an object of its own.
 */
export const chosenDestinationStrings: StringTable<typeof chosenDestination> = {
  en: chosenDestination,
  'en-GB': chosenDestination,
  nl: { changeDestination: 'Bestemming wijzigen', makeCall: 'Bellen', error: 'Fout' },
  de: { changeDestination: 'Ziel ändern', makeCall: 'Anrufen', error: 'Fehler' },
  it: { changeDestination: 'Cambia destinazione', makeCall: 'Chiama', error: 'Errore' },
  fr: { changeDestination: 'Changer de destination', makeCall: 'Appeler', error: 'Erreur' },
  ja: { changeDestination: '宛先を変更', makeCall: '発信', error: 'エラー' },
  es: { changeDestination: 'Cambiar el destino', makeCall: 'Llamar', error: 'Error' },
};

/**
 * The last two keys are also members of `BlockingReason` in the contact panel, which uses the
 * reason as an index here. Rename them in both places. `completeCall` belongs to a cold transfer,
 * after which the agent is out of the call; `beginTransfer` belongs to a warm one.
 */
const contactDestination = {
  completeCall: 'Transfer and hang up',
  beginTransfer: 'Begin transfer',
  contactCantTakeCall: 'This contact cannot take your call at the moment, try later.',
  contactHasExtensionOnly: 'Calls to extension numbers are not supported. Please select an alternate contact',
};

/**
 * The messages stand in an alert beside a blocked button, so they tell the agent what to do next:
 * try later or choose another contact.
 */
export const contactDestinationStrings: StringTable<typeof contactDestination> = {
  en: contactDestination,
  'en-GB': contactDestination,
  nl: {
    completeCall: 'Doorverbinden en ophangen',
    beginTransfer: 'Doorverbinden starten',
    contactCantTakeCall: 'Dit contact kan uw oproep nu niet aannemen. Probeer het later opnieuw.',
    contactHasExtensionOnly: 'Bellen naar toestelnummers wordt niet ondersteund. Kies een ander contact',
  },
  de: {
    completeCall: 'Weiterleiten und auflegen',
    beginTransfer: 'Weiterleitung beginnen',
    contactCantTakeCall: 'Dieser Kontakt kann Ihren Anruf gerade nicht annehmen. Versuchen Sie es später.',
    contactHasExtensionOnly: 'Anrufe an Durchwahlen werden nicht unterstützt. Bitte wählen Sie einen anderen Kontakt',
  },
  it: {
    completeCall: 'Trasferisci e riaggancia',
    beginTransfer: 'Avvia il trasferimento',
    contactCantTakeCall: 'Al momento questo contatto non può rispondere. Riprova più tardi.',
    contactHasExtensionOnly: 'Le chiamate ai numeri interni non sono supportate. Seleziona un altro contatto',
  },
  fr: {
    completeCall: 'Transférer et raccrocher',
    beginTransfer: 'Commencer le transfert',
    contactCantTakeCall: 'Ce contact ne peut pas prendre votre appel pour le moment. Réessayez plus tard.',
    contactHasExtensionOnly:
      'Les appels vers les numéros de poste ne sont pas pris en charge. Choisissez un autre contact',
  },
  ja: {
    completeCall: '転送して切断',
    beginTransfer: '転送を開始',
    contactCantTakeCall: 'この連絡先は現在応答できません。後でもう一度お試しください。',
    contactHasExtensionOnly: '内線番号には発信できません。別の連絡先を選択してください',
  },
  es: {
    completeCall: 'Transferir y colgar',
    beginTransfer: 'Iniciar la transferencia',
    contactCantTakeCall: 'Este contacto no puede atender su llamada ahora. Inténtelo más tarde.',
    contactHasExtensionOnly: 'No se admiten las llamadas a extensiones. Seleccione otro contacto',
  },
};

/**
 * `completeCall` has the same key as in the contact's table but another text, so the two groups
 * can't be merged as they are. `noAgentsError` appears in a transfer to a queue with 0 agents
 * logged on.
 */
const automatedDestination = { completeCall: 'Complete call', noAgentsError: 'Cannot transfer to unattended queue' };

/**
 * The tests look for a part of the English message, "unattended queue", so a new wording there has
 * to be carried over to them.
 */
export const automatedDestinationStrings: StringTable<typeof automatedDestination> = {
  en: automatedDestination,
  'en-GB': automatedDestination,
  nl: { completeCall: 'Oproep afronden', noAgentsError: 'Doorverbinden naar een onbemande wachtrij is niet mogelijk' },
  de: {
    completeCall: 'Anruf abschließen',
    noAgentsError: 'Weiterleitung an eine unbesetzte Warteschlange ist nicht möglich',
  },
  it: { completeCall: 'Completa la chiamata', noAgentsError: 'Impossibile trasferire a una coda non presidiata' },
  fr: {
    completeCall: 'Finaliser l’appel',
    noAgentsError: 'Impossible de transférer vers une file d’attente sans agent',
  },
  ja: { completeCall: '通話を完了', noAgentsError: '担当者のいないキューには転送できません' },
  es: { completeCall: 'Completar la llamada', noAgentsError: 'No se puede transferir a una cola desatendida' },
};

/**
 * The first three keys are values of a number's `type`. The picker looks the word up by that type
 * and shows the raw type if there is no key for it. `phoneNumber` isn't a type: it names the group
 * of radio buttons for screen readers.
 */
const phoneType = { extension: 'extension', mobile: 'mobile', landline: 'landline', phoneNumber: 'Phone number' };

/**
 * The word follows the number in one label, as in "5550417 landline", which is also how a test
 * finds the radio button.
 */
export const phoneTypeStrings: StringTable<typeof phoneType> = {
  en: phoneType,
  'en-GB': phoneType,
  nl: { extension: 'toestel', mobile: 'mobiel', landline: 'vast', phoneNumber: 'Telefoonnummer' },
  de: { extension: 'Durchwahl', mobile: 'Mobil', landline: 'Festnetz', phoneNumber: 'Rufnummer' },
  it: { extension: 'interno', mobile: 'cellulare', landline: 'fisso', phoneNumber: 'Numero di telefono' },
  fr: { extension: 'poste', mobile: 'mobile', landline: 'fixe', phoneNumber: 'Numéro de téléphone' },
  ja: { extension: '内線', mobile: '携帯電話', landline: '固定電話', phoneNumber: '電話番号' },
  es: { extension: 'extensión', mobile: 'móvil', landline: 'fijo', phoneNumber: 'Número de teléfono' },
};

/**
 * `coldTransfer` is the option for `BLIND` and `warmTransfer` the one for `CONTROLLED_START`.
 * `transferType` is the accessible name of the toggle that holds both.
 */
const transferType = { coldTransfer: 'Cold transfer', warmTransfer: 'Warm transfer', transferType: 'Transfer type' };

/**
 * Some languages say whether the agent consults the other side first, as German does with "Ohne
 * Rücksprache" and "Mit Rücksprache". A literal translation of cold and warm isn't intended there.
 */
export const transferTypeStrings: StringTable<typeof transferType> = {
  en: transferType,
  'en-GB': transferType,
  nl: { coldTransfer: 'Koud doorverbinden', warmTransfer: 'Warm doorverbinden', transferType: 'Soort doorverbinding' },
  de: { coldTransfer: 'Ohne Rücksprache', warmTransfer: 'Mit Rücksprache', transferType: 'Art der Weiterleitung' },
  it: { coldTransfer: 'Senza consultazione', warmTransfer: 'Con consultazione', transferType: 'Tipo di trasferimento' },
  fr: { coldTransfer: 'Transfert direct', warmTransfer: 'Transfert accompagné', transferType: 'Type de transfert' },
  ja: { coldTransfer: '即時転送', warmTransfer: '取次転送', transferType: '転送の種類' },
  es: {
    coldTransfer: 'Transferencia directa',
    warmTransfer: 'Transferencia con consulta',
    transferType: 'Tipo de transferencia',
  },
};

/**
 * The placeholder of a field that may stay empty. A mandatory field shows the description from its
 * template instead.
 */
const transferInfoField = { optional: 'Optional' };

/**
 * German spells the word as English does, so its equal entry is a translation too.
 */
export const transferInfoFieldStrings: StringTable<typeof transferInfoField> = {
  en: transferInfoField,
  'en-GB': transferInfoField,
  nl: { optional: 'Optioneel' },
  de: { optional: 'Optional' },
  it: { optional: 'Facoltativo' },
  fr: { optional: 'Facultatif' },
  ja: { optional: '任意' },
  es: { optional: 'Opcional' },
};
