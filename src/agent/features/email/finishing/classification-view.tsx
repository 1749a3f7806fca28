import { useEffect } from 'react';
import {
  classificationActions,
  selectClassificationSettingsForInteraction,
  selectCurrentDisposition,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { CurrentClassificationForm, isDispositionValid } from '../../classification';

/** Once the form was opened it counts as edited: what it requires must be filled in. */
export function EmailClassificationView() {
  const settings = useAppSelector(selectClassificationSettingsForInteraction);
  const disposition = useAppSelector(selectCurrentDisposition);
  const dispatch = useAppDispatch();
  const isValid = settings && isDispositionValid(settings, disposition, true);
  useEffect(() => {
    if (isValid !== undefined) dispatch(classificationActions.setClassificationValid(isValid));
  }, [isValid, dispatch]);
  return settings ? <CurrentClassificationForm /> : null;
}
