import type { ClassificationList, ClassificationSet, DispositionData } from '../../model';

export function findChosenClassificationItems(data: DispositionData, set: ClassificationSet | undefined) {
  const chosen = (list: ClassificationList | undefined, value: string | undefined) =>
    list?.data.find(({ description }) => description === value);
  return {
    callerType: chosen(set?.callerTypes, data.callerType),
    mainSubject: chosen(set?.mainSubjects, data.mainSubject),
    subSubject: chosen(set?.subSubjects, data.subSubject),
    subSubjectDetail: chosen(set?.subSubjectDetails, data.subSubjectDetail),
    resolution: chosen(set?.resolutions, data.resolution),
  };
}

/** The agent's own flag and reason hold over those that a chosen item raises; of these, the most specific does. */
export function applyAutoFlagToSupervisor(data: DispositionData, set: ClassificationSet | undefined): DispositionData {
  const { flagToSupervisorReason: ownReason, ...others } = data;
  const trigger = Object.values(findChosenClassificationItems(data, set)).findLast(
    (item) => item?.autoFlagToSupervisor,
  );
  const reason = data.flagToSupervisor ? ownReason : trigger?.description && `** ${trigger.description}`;
  return {
    ...others,
    flagToSupervisor: Boolean(data.flagToSupervisor || trigger),
    ...(reason && { flagToSupervisorReason: reason }),
  };
}
