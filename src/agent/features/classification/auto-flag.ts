import type { ClassificationSet, DispositionData } from '../../model';
import { sectionsOf } from './validity';

/** The agent's own flag and reason hold over those that a chosen item raises; of these, the most specific does. */
export function applyAutoFlagToSupervisor(data: DispositionData, set: ClassificationSet | undefined): DispositionData {
  const { flagToSupervisorReason: ownReason, ...others } = data;
  const { resolution, subSubjectDetail, subSubject, mainSubject, callerType } = sectionsOf(set, data);
  const chosen = [resolution, subSubjectDetail, subSubject, mainSubject, callerType].map(({ selection }) => selection);
  const trigger = chosen.find((item) => item?.autoFlagToSupervisor);
  const reason = data.flagToSupervisor ? ownReason : trigger?.description && `** ${trigger.description}`;
  return {
    ...others,
    flagToSupervisor: Boolean(data.flagToSupervisor || trigger),
    ...(reason && { flagToSupervisorReason: reason }),
  };
}
