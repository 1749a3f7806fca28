import type { ClassificationItem, ClassificationList, ClassificationSet, DispositionData } from '../../model';

export const MAX_NOTES_LENGTH = 1000;

/** With the flags by which a caller type shows and requires each. */
export const referenceNumbers = [
  ['claimNumber', 'claimNoEnabled', 'claimNoRequired'],
  ['accountNumber', 'accountNoEnabled', 'accountNoRequired'],
  ['providerNumber', 'providerNoEnabled', 'providerNoRequired'],
] as const;

/** One choice of the form. */
export interface DispositionSection {
  isRequired: boolean;
  items: ClassificationItem[];
  selection?: ClassificationItem;
}

/** Only `false` makes a choice optional: a parent that says nothing about its children requires one of them. */
function section(
  items: ClassificationItem[] = [],
  isRequired: boolean | undefined,
  chosen: string | undefined,
): DispositionSection {
  return {
    items,
    isRequired: isRequired !== false,
    selection: items.find(({ description }) => description === chosen),
  };
}

const whole = (list: ClassificationList | undefined, chosen: string | undefined) =>
  section(list?.data, list?.isRequired, chosen);

/** What can be chosen now, and what is. A description can repeat under different parents. */
export function sectionsOf(set: ClassificationSet | undefined, data: DispositionData) {
  const mainSubject = whole(set?.mainSubjects, data.mainSubject);
  const main = mainSubject.selection;
  const below = (list?: ClassificationList) =>
    list?.data.filter(({ mainSubjectId }) => main && mainSubjectId === main.mainSubjectId);
  const subSubject = section(below(set?.subSubjects), main?.subSubjectRequired, data.subSubject);
  const sub = subSubject.selection;
  const details = below(set?.subSubjectDetails)?.filter(({ subSubjectId }) => sub && subSubjectId === sub.subSubjectId);
  return {
    callerType: whole(set?.callerTypes, data.callerType),
    mainSubject,
    subSubject,
    subSubjectDetail: section(details, sub?.subSubjectDetailRequired, data.subSubjectDetail),
    resolution: whole(set?.resolutions, data.resolution),
    flagToSupervisorReason: section(
      data.flagToSupervisor ? set?.flagReasonsForSupervisor?.data : [],
      true,
      data.flagToSupervisorReason,
    ),
  };
}

/** A mandatory classification that asks for nothing else needs notes. */
export function isNotesRequired(set: ClassificationSet, data: DispositionData): boolean {
  const sections = sectionsOf(set, data);
  const isAnyListRequired = [set.callerTypes, set.mainSubjects, set.resolutions].some((list) => list?.isRequired);
  const isAnyChosen = [sections.callerType, sections.mainSubject, sections.resolution].some(
    ({ selection }) => selection,
  );
  if (set.mode === 'MANDATORY' && !isAnyListRequired && !isAnyChosen) return true;
  return Object.values(sections).some(({ selection }) => selection?.notesRequired);
}

export const isNotesLengthValid = (notes = '') => notes.length <= MAX_NOTES_LENGTH;

const isListSectionValid = ({ isRequired, items, selection }: DispositionSection) =>
  !isRequired || items.length === 0 || selection !== undefined;

/** Whether the interaction may be closed. Unless classifying is mandatory, an untouched form may stay empty. */
export function isDispositionValid(set: ClassificationSet, data: DispositionData, isEdited?: boolean): boolean {
  if (set.mode !== 'MANDATORY' && isEdited === false) return true;
  const sections = sectionsOf(set, data);
  const type = sections.callerType.selection;
  return (
    Object.values(sections).every(isListSectionValid) &&
    // A number whose field is hidden could never be given.
    referenceNumbers.every(
      ([field, enabled, required]) => !(type?.[enabled] && type[required]) || Boolean(data[field]),
    ) &&
    (!isNotesRequired(set, data) || Boolean(data.notes?.trim()))
  );
}
