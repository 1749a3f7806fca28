/*
 * Holds the texts of the destination search box, the type filter and the list, in eight languages.
 * Each table starts from an English object whose typeof gives the table its keys, and components
 * read their table through useLocalizedStrings. A new key therefore belongs in the English object
 * first and then in each translation.
 */
import type { StringTable } from '../../../model';

/**
 * Serves both 'en' and 'en-GB' as the same object, so a change of wording reaches both.
 */
const destinationSearch = {
  searchPlaceholder: 'Search destinations or enter new phone number',
  searchAriaLabel: 'Destinations or phone number',
  buttonClear: 'Clear',
};

/**
 * The placeholder disappears once something is typed, so searchAriaLabel is what names the input
 * then. The text of buttonClear is the label of a button that shows just an icon.
 */
export const destinationSearchStrings: StringTable<typeof destinationSearch> = {
  en: destinationSearch,
  'en-GB': destinationSearch,
  nl: {
    searchPlaceholder: 'Zoek een bestemming of voer een nieuw telefoonnummer in',
    searchAriaLabel: 'Bestemmingen of telefoonnummer',
    buttonClear: 'Wissen',
  },
  de: {
    searchPlaceholder: 'Ziele suchen oder neue Rufnummer eingeben',
    searchAriaLabel: 'Ziele oder Rufnummer',
    buttonClear: 'Löschen',
  },
  it: {
    searchPlaceholder: 'Cerca una destinazione o inserisci un nuovo numero',
    searchAriaLabel: 'Destinazioni o numero di telefono',
    buttonClear: 'Cancella',
  },
  fr: {
    searchPlaceholder: 'Rechercher une destination ou saisir un nouveau numéro',
    searchAriaLabel: 'Destinations ou numéro de téléphone',
    buttonClear: 'Effacer',
  },
  ja: {
    searchPlaceholder: '宛先を検索、または新しい電話番号を入力',
    searchAriaLabel: '宛先または電話番号',
    buttonClear: 'クリア',
  },
  es: {
    searchPlaceholder: 'Busque un destino o escriba un número nuevo',
    searchAriaLabel: 'Destinos o número de teléfono',
    buttonClear: 'Borrar',
  },
};

/**
 * Keys are filter types in lower case without their space, because the filter derives them that
 * way: 'Contact Center' looks up contactcenter and 'ALL_CONFERENCE' looks up all_conference. A
 * type whose key is absent here would get an option without text. The contacts entry also names
 * the whole control for screen readers.
 */
const destinationFilter = {
  all: 'All',
  all_conference: 'All',
  contactcenter: 'Contact Center',
  ivr: 'IVR',
  agents: 'Agents',
  queues: 'Queue',
  company: 'Company',
  contacts: 'Contacts',
};

/**
 * British English differs in one spelling and takes the rest by spread, so the override has to
 * come after it. The other languages borrow ivr from the English object, which keeps that
 * abbreviation the same in all of them.
 */
export const destinationFilterStrings: StringTable<typeof destinationFilter> = {
  en: destinationFilter,
  'en-GB': { ...destinationFilter, contactcenter: 'Contact Centre' },
  nl: {
    all: 'Alle',
    all_conference: 'Alle',
    contactcenter: 'Contactcenter',
    ivr: destinationFilter.ivr,
    agents: 'Agenten',
    queues: 'Wachtrij',
    company: 'Bedrijf',
    contacts: 'Contacten',
  },
  de: {
    all: 'Alle',
    all_conference: 'Alle',
    contactcenter: 'Contact Center',
    ivr: destinationFilter.ivr,
    agents: 'Agenten',
    queues: 'Warteschlange',
    company: 'Unternehmen',
    contacts: 'Kontakte',
  },
  it: {
    all: 'Tutti',
    all_conference: 'Tutti',
    contactcenter: 'Contact center',
    ivr: destinationFilter.ivr,
    agents: 'Agenti',
    queues: 'Coda',
    company: 'Azienda',
    contacts: 'Contatti',
  },
  fr: {
    all: 'Tous',
    all_conference: 'Tous',
    contactcenter: 'Centre de contact',
    ivr: destinationFilter.ivr,
    agents: 'Agents',
    queues: 'File d’attente',
    company: 'Entreprise',
    contacts: 'Contacts',
  },
  ja: {
    all: 'すべて',
    all_conference: 'すべて',
    contactcenter: 'コンタクトセンター',
    ivr: destinationFilter.ivr,
    agents: 'エージェント',
    queues: 'キュー',
    company: '会社',
    contacts: '連絡先',
  },
  es: {
    all: 'Todos',
    all_conference: 'Todos',
    contactcenter: 'Centro de contacto',
    ivr: destinationFilter.ivr,
    agents: 'Agentes',
    queues: 'Cola',
    company: 'Empresa',
    contacts: 'Contactos',
  },
};

/**
 * One text, nothingFound, is both announced to screen readers and shown as the title of the empty
 * list.
 */
const destinationList = {
  destinations: 'Destinations',
  nothingFound: 'Nothing found',
  foundContacts: 'Found contacts',
};

/**
 * The list appends a colon and the count to foundContacts, as in "Gefundene Kontakte: 3". A
 * translation must read well in front of a number and bring no colon of its own.
 */
export const destinationListStrings: StringTable<typeof destinationList> = {
  en: destinationList,
  'en-GB': destinationList,
  nl: { destinations: 'Bestemmingen', nothingFound: 'Niets gevonden', foundContacts: 'Gevonden contacten' },
  de: { destinations: 'Ziele', nothingFound: 'Nichts gefunden', foundContacts: 'Gefundene Kontakte' },
  it: { destinations: 'Destinazioni', nothingFound: 'Nessun risultato', foundContacts: 'Contatti trovati' },
  fr: { destinations: 'Destinations', nothingFound: 'Aucun résultat', foundContacts: 'Contacts trouvés' },
  ja: { destinations: '宛先', nothingFound: '見つかりません', foundContacts: '見つかった連絡先' },
  es: { destinations: 'Destinos', nothingFound: 'Sin resultados', foundContacts: 'Contactos encontrados' },
};
