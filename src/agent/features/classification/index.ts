export { applyAutoFlagToSupervisor } from './auto-flag';
export { getClassification } from './settings';
export { classificationWatchers } from './watchers';
