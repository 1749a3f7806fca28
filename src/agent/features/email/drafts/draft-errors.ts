import { AttachmentUploadState, type DraftHeaderName, type DraftValidation, type EmailDraft } from '../../../model';

export const recipientHeaders = ['to', 'carbonCopy', 'blindCarbonCopy'] as const;

export type DraftErrors = Partial<Record<DraftHeaderName, string>>;

export const areFilesMissing = ({ attachments }: EmailDraft) =>
  attachments.some(({ uploadInfo }) => uploadInfo.type !== AttachmentUploadState.Uploaded);

/** For each header, the first thing that the service found wrong with it. */
export function serviceErrors(validation: DraftValidation | undefined): DraftErrors {
  const messages = Object.entries(validation ?? {}).flatMap(([header, verdicts]) => {
    const [first] = Object.values(verdicts).flatMap(({ invalid, errorMessages = [] }) =>
      invalid ? errorMessages : [],
    );
    return first ? [[header, first]] : [];
  });
  return Object.fromEntries(messages);
}

/** While addresses are being checked, what is known of the recipients is about to change, and stops nothing. */
export function errorsAtSend(
  draft: EmailDraft,
  known: DraftErrors,
  isValidating: boolean,
  required: string,
): DraftErrors {
  const errors = isValidating ? known.subject && { subject: known.subject } : known;
  return { ...errors, ...(draft.to.length === 0 && { to: required }) };
}
