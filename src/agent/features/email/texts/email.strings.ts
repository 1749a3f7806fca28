/*
 * Builds the table of e-mail texts by language, the translations laid over the English strings so
 * that a missing key shows in English.
 */
import type { StringTable } from '../../../model';
import { de } from './de';
import { type EmailTexts, emailBaseStrings } from './en';
import { es } from './es';
import { fr } from './fr';
import { it } from './it';
import { ja } from './ja';
import { nl } from './nl';

/**
 * The merge is shallow: a nested group replaces the English one whole, so it must be complete.
 * That is why Canadian French spreads the French modal texts before changing one of them.
 */
const mergeWithEnglish = (texts: Partial<EmailTexts>): EmailTexts => ({ ...emailBaseStrings, ...texts });

export const emailTranslations: StringTable<EmailTexts> = {
  en: emailBaseStrings,
  'en-GB': mergeWithEnglish({ Email: 'E-mail' }),
  'en-AU': mergeWithEnglish({ Email: 'E-mail' }),
  de: mergeWithEnglish(de),
  es: mergeWithEnglish(es),
  fr: mergeWithEnglish(fr),
  'fr-CA': mergeWithEnglish({
    ...fr,
    Email: 'Courriel',
    ConfirmSendEmailModal: { ...fr.ConfirmSendEmailModal, SendEmailWithoutSubject: 'Envoyer ce courriel sans objet?' },
    SuspendEmail: 'Suspendre le courriel',
    AssignedEmails: 'Courriels attribués',
    EmailResponse: 'Réponse au courriel',
    EmailSubmission: 'Envoi du courriel',
    EmailText: 'Texte du courriel',
    NewEmail: 'Nouveau courriel',
  }),
  it: mergeWithEnglish(it),
  ja: mergeWithEnglish(ja),
  nl: mergeWithEnglish(nl),
};
