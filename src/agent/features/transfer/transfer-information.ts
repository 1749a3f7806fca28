/*
 * Loads the form that is filled in for the next agent, and saves what was written in it. Loading
 * merges the fetched controls with the values already written in the store, so fetching the
 * template again does not lose them. Saving sends the fields the action carries and looks at the
 * store only to decide whether to send. Both catch their errors and report them through actions.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { TransferDataApi } from '../../backend';
import { showToastMessage } from '../../host';
import { type CallDirection, requireSessionId } from '../../model';
import { callTransferActions as actions, selectWrittenInfo, type TransferData } from '../../state';
import { transferLog } from './transfer-log';

export function* getTransferTemplate() {
  try {
    transferLog.info('Getting transfer template');
    yield* put(actions.setTransferTemplateRequested());
    const template = yield* call(TransferDataApi.getTransferTemplate, requireSessionId());
    const written = yield* select(selectWrittenInfo);
    const controls = template.controls.map((control) => {
      // Matched by label, not by id. A written value whose label is not in the template is left
      // out, and a control nobody wrote in keeps the value the template brought.
      const { value } = written.find(({ label }) => label === control.label) ?? control;
      return { ...control, value };
    });
    yield* put(actions.setTransferTemplateSucceeded({ ...template, controls }));
    yield* put(actions.updateValidation());
    transferLog.info('Transfer template set');
  } catch (error) {
    transferLog.error('Error in getTransferTemplate', error);
    yield* put(actions.setTransferTemplateFailed());
    yield* put(actions.setIsCallTransferInError(true));
  }
}

const saving = (direction: CallDirection, name: 'Inbound' | 'Outbound') =>
  function* ({ payload: { callId = '', ...fields } }: PayloadAction<TransferData>) {
    try {
      const written = yield* select(selectWrittenInfo);
      // An untouched form, or one that has not loaded, would replace what was saved before.
      if (fields.clientTransferInformationFieldDataList.some(({ data }) => data || written.length > 0))
        yield* call(() => TransferDataApi.saveTransferData(requireSessionId(), fields, direction, callId));
      // Also reached when nothing was sent, so a skipped save counts as succeeded.
      yield* put(actions[`set${name}DataSaveSucceeded`]());
    } catch (error) {
      transferLog.error(`Error in save${name}TransferData`, error);
      yield* put(actions[`set${name}DataSaveFailed`]());
      yield* showToastMessage('transferInfoNotSaved', { type: 'red', ttl: 0 });
    }
  };

export const saveInboundTransferData = saving('inbound', 'Inbound');
export const saveOutboundTransferData = saving('outbound', 'Outbound');
