import {
  classificationActions,
  selectClassificationSettingsForInteraction,
  selectCurrentDisposition,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { ClassificationForm } from './classification-form';

/** The form of the call or the e-mail in hand. Chats keep a classification each. */
export function CurrentClassificationForm({ showAINotes }: { showAINotes?: boolean }) {
  const dispatch = useAppDispatch();
  return (
    <ClassificationForm
      settings={useAppSelector(selectClassificationSettingsForInteraction)}
      dispositionData={useAppSelector(selectCurrentDisposition)}
      updateDispositionData={(dispositionData) =>
        dispatch(classificationActions.updateCurrentDisposition({ dispositionData, isEditedByUser: true }))
      }
      showAINotes={showAINotes}
    />
  );
}
