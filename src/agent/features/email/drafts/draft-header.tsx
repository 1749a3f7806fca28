/*
 * Shows the recipients and the subject of a draft as a grid of labels and fields. The draft itself
 * is not held here: recipients come from the props, and a change goes up through `onChange` as a
 * whole new list for one header. The subject goes up as it is typed, through a callback of its
 * own. Local state merely remembers which recipient rows are open.
 */
import { css } from '@emotion/css';
import { Fragment, useState } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellChipsInput } from '#kit/react/chips-input';
import { type DraftFields, type EmailDraft, splitEmailAddresses } from '../../../model';
import { selectAddressesValidation, selectIsConnectionError, useAppSelector } from '../../../state';
import { useEmailTranslations } from '../texts';
import { type DraftErrors, recipientHeaders } from './draft-errors';

type RecipientHeader = (typeof recipientHeaders)[number];

interface EmailDraftHeaderProps {
  draft: EmailDraft;
  errors: DraftErrors;
  /**
   * Holds just the header that changed, with its full new list, so the receiver must merge it into
   * the draft.
   */
  onChange(recipients: Partial<DraftFields>): void;
  onSubjectInput(subject: string): void;
}

const grid = css({
  display: 'grid',
  gridTemplateColumns: 'auto minmax(0, 1fr)',
  alignItems: 'start',
  gap: '8px 20px',
  padding: '16px 20px',
  '& > .strell-muted': { lineHeight: 'var(--control-height)' },
});
/**
 * The chips field takes the room that the buttons leave, and `minWidth: 0` lets it shrink below
 * the width of its content.
 */
const withButtons = css({ display: 'flex', alignItems: 'start', gap: 4, '& > div': { flex: 1, minWidth: 0 } });

export function EmailDraftHeader({ draft, errors, onChange, onSubjectInput }: EmailDraftHeaderProps) {
  const { translations } = useEmailTranslations();
  // Looked up by address, so an address without a verdict yet gives `undefined`, and its chip is
  // not marked invalid.
  const verdicts = useAppSelector(selectAddressesValidation);
  const disabled = useAppSelector(selectIsConnectionError);
  // Worked out on the first render alone. A row opened later stays open when its last recipient is
  // removed, and recipients that reach a closed row afterwards do not open it.
  const [shown, setShown] = useState(() =>
    recipientHeaders.filter((header) => header === 'to' || draft[header].length > 0),
  );
  const labels = { to: translations.To, carbonCopy: translations.Cc, blindCarbonCopy: translations.Bcc };

  // Gives `false` once the row is open, which React renders as nothing, so the button goes as its
  // row appears.
  const addButton = (header: RecipientHeader, id: string) =>
    !shown.includes(header) && (
      <StrellButton
        id={id}
        type="tertiary"
        size="narrow"
        text={labels[header]}
        disabled={disabled}
        onClick={() => setShown([...shown, header])}
      />
    );

  // Rows follow the order of `recipientHeaders`, not that of the clicks: with Bcc opened before
  // Cc, Cc still stands above it. A row that opens empty asks for the focus. The subject field is
  // uncontrolled, so a later change of `draft.subject` does not overwrite what is being typed; a
  // different draft needs a new mount to show its subject.
  return (
    <div className={grid}>
      {recipientHeaders
        .filter((header) => shown.includes(header))
        .map((header) => (
          <Fragment key={header}>
            <span className="strell-muted" aria-hidden="true">
              {labels[header]}
            </span>
            <div className={withButtons}>
              <StrellChipsInput
                qaIdentifier={header}
                ariaLabel={labels[header]}
                removeLabel={translations.DeleteRecipient}
                chips={draft[header].map(({ address }) => ({ text: address, invalid: verdicts[address]?.invalid }))}
                error={errors[header]}
                disabled={disabled}
                autoFocus={draft[header].length === 0}
                split={splitEmailAddresses}
                onAdd={(texts) =>
                  onChange({
                    [header]: [
                      ...draft[header],
                      ...texts.map((text) => ({ address: text, name: text, invalid: false })),
                    ],
                  })
                }
                onRemove={(index) => onChange({ [header]: draft[header].toSpliced(index, 1) })}
              />
              {header === 'to' && addButton('carbonCopy', 'add-cc-btn')}
              {header === 'to' && addButton('blindCarbonCopy', 'add-bcc-btn')}
            </div>
          </Fragment>
        ))}
      <span className="strell-muted">{translations.Subject}</span>
      <div id="subject" className="strell-field">
        <input
          className="strell-input"
          data-qa="subject"
          dir="auto"
          aria-label={translations.Subject}
          aria-invalid={Boolean(errors.subject)}
          placeholder={translations.EnterSubject}
          defaultValue={draft.subject ?? ''}
          onChange={({ currentTarget }) => onSubjectInput(currentTarget.value)}
        />
        {errors.subject && (
          <span className="strell-field__error" role="alert">
            {errors.subject}
          </span>
        )}
      </div>
    </div>
  );
}
