import { every, registrationActions } from '../../state';
import { getInitialClassificationData } from './settings';

export const classificationWatchers = [
  every(registrationActions.setRegistrationSucceeded, getInitialClassificationData),
];
