export { applyAutoFlagToSupervisor } from './auto-flag';
export { classificationHubEvents } from './call/generated-notes';
export { CallClassificationRoute, CallDetailsRoute } from './call/routes';
export { ClassificationForm } from './form/classification-form';
export { CurrentClassificationForm } from './form/current-form';
export { saveClassification } from './saving';
export { getClassification } from './settings';
export { isDispositionValid, isNotesRequired } from './validity';
export { classificationWatchers } from './watchers';
