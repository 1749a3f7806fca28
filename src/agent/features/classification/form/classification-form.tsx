/*
 * Renders the classification of one interaction as a column of cards and reports each edit as a
 * complete new record. It keeps no record of its own: sectionsOf works out on each render, from
 * the settings and the record in the props, what can be chosen and what is. An edit goes from a
 * field through change to updateDispositionData, and shows only once the owner passes the new
 * record back. Cards without items to choose are left out, while the notes card is always there.
 */
import { css } from '@emotion/css';
import type { ClassificationSet, DispositionData } from '../../../model';
import { AriaRole, SectionPanel, useLocalizedStrings } from '../../../ui';
import { CardColumn } from '../column';
import { isNotesRequired, referenceNumbers, sectionsOf } from '../validity';
import { ChoiceDropdown, ClassificationDropdownField, ClassificationTextField } from './fields';
import { classificationFormStrings } from './form.strings';
import { InteractionNotesField } from './notes-field';

interface ClassificationFormProps {
  /**
   * Undefined is treated as an empty set, which leaves only the notes card, with its notes
   * optional.
   */
  settings: ClassificationSet | undefined;
  /**
   * Choices are kept as description texts. A text that matches no item on offer leaves its section
   * without a selection.
   */
  dispositionData: DispositionData;
  /** Gets the whole record. A new subject has cleared what was chosen below it. */
  updateDispositionData(next: DispositionData): void;
  showAINotes?: boolean;
}

const card = css({ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 16, padding: '16px 24px 20px' });
/**
 * Without enabled number fields the div has no children, and hiding it avoids an extra 16 pixel
 * gap in the card.
 */
const numbers = css({
  display: 'grid',
  gridTemplateColumns: 'repeat(3, minmax(0, 1fr))',
  alignItems: 'end',
  gap: 12,
  '&:empty': { display: 'none' },
});

/** For calls, chats and e-mails. It only edits: its view decides when the interaction may be closed. */
export function ClassificationForm({
  settings = {},
  dispositionData: data,
  updateDispositionData,
  showAINotes,
}: ClassificationFormProps) {
  const { strings } = useLocalizedStrings(classificationFormStrings);
  const sections = sectionsOf(settings, data);
  // Its flags decide which reference numbers are shown and which are required; without a matching
  // caller type there are none.
  const type = sections.callerType.selection;
  // Merges into the record of this render, so a field not named stays and one given as undefined
  // is cleared. A new main subject must clear both levels below it, since a text like 'Other'
  // could match an item under the new parent too. Call it once per event: a second call in the
  // same render starts from the same data and would drop the first change.
  const change = (changes: DispositionData) => updateDispositionData({ ...data, ...changes });

  // Unticking the flag leaves the chosen reason in the record, but sectionsOf then offers no
  // reasons, so the old one neither shows nor counts for validity.
  return (
    <CardColumn id="classification" role={AriaRole.Form} aria-label={strings.classification}>
      {sections.callerType.items.length > 0 && (
        <SectionPanel id="client-type" className={card}>
          <ClassificationDropdownField
            id="client-type"
            label={strings.clientType}
            section={sections.callerType}
            collation={{ sensitivity: 'base', numeric: true }}
            onChange={(callerType) => change({ callerType })}
          />
          <div className={numbers}>
            {referenceNumbers.map(
              ([field, enabled, required]) =>
                type?.[enabled] && (
                  <ClassificationTextField
                    key={field}
                    id={field.replace('Number', '-number')}
                    label={strings[field]}
                    required={Boolean(type[required])}
                    value={data[field]}
                    onChange={(text) => change({ [field]: text })}
                  />
                ),
            )}
          </div>
        </SectionPanel>
      )}
      {sections.mainSubject.items.length > 0 && (
        <SectionPanel id="subject-data" className={card}>
          <ClassificationDropdownField
            id="main-subject"
            label={strings.mainSubject}
            section={sections.mainSubject}
            onChange={(mainSubject) => change({ mainSubject, subSubject: undefined, subSubjectDetail: undefined })}
          />
          <ClassificationDropdownField
            id="sub-subject"
            label={strings.subSubject}
            section={sections.subSubject}
            onChange={(subSubject) => change({ subSubject, subSubjectDetail: undefined })}
          />
          <ClassificationDropdownField
            id="sub-subject-detail"
            label={strings.subSubjectDetails}
            section={sections.subSubjectDetail}
            onChange={(subSubjectDetail) => change({ subSubjectDetail })}
          />
        </SectionPanel>
      )}
      {sections.resolution.items.length > 0 && (
        <SectionPanel id="resolution" className={card}>
          <ClassificationDropdownField
            id="resolution"
            label={strings.resolution}
            section={sections.resolution}
            maxHeight={230}
            onChange={(resolution) => change({ resolution })}
          />
        </SectionPanel>
      )}
      {Boolean(settings.flagReasonsForSupervisor?.data.length) && (
        <SectionPanel id="flag-to-supervisor-card" className={card}>
          <label id="flag-to-supervisor-container" className="strell-choice">
            <input
              id="flag-to-supervisor-checkbox"
              type="checkbox"
              checked={Boolean(data.flagToSupervisor)}
              data-qa-checked={Boolean(data.flagToSupervisor)}
              onChange={({ target }) => change({ flagToSupervisor: target.checked })}
            />
            <span id="flag-to-supervisor-label">{strings.flagToSupervisor}</span>
          </label>
          {data.flagToSupervisor && (
            <ChoiceDropdown
              id="flagging-reasons"
              labelId="flag-to-supervisor-label"
              section={sections.flagToSupervisorReason}
              onChange={(flagToSupervisorReason) => change({ flagToSupervisorReason })}
            />
          )}
        </SectionPanel>
      )}
      <SectionPanel id="interaction-notes" className={card}>
        <InteractionNotesField
          notes={data.notes ?? ''}
          required={isNotesRequired(settings, data)}
          showAINotes={showAINotes}
          onChange={(notes) => change({ notes })}
        />
      </SectionPanel>
    </CardColumn>
  );
}
