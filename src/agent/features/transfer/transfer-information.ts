import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put } from 'typed-redux-saga';
import { TransferDataApi } from '../../backend';
import { showToastMessage } from '../../host';
import { type CallDirection, requireSessionId } from '../../model';
import { callTransferActions as actions, type TransferData } from '../../state';
import { transferLog } from './transfer-log';

export function* getTransferTemplate() {
  try {
    transferLog.info('Getting transfer template');
    yield* put(actions.setTransferTemplateRequested());
    const template = yield* call(TransferDataApi.getTransferTemplate, requireSessionId());
    yield* put(actions.setTransferTemplateSucceeded(template));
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
      yield* call(() => TransferDataApi.saveTransferData(requireSessionId(), fields, direction, callId));
      yield* put(actions[`set${name}DataSaveSucceeded`]());
    } catch (error) {
      transferLog.error(`Error in save${name}TransferData`, error);
      yield* put(actions[`set${name}DataSaveFailed`]());
      yield* showToastMessage('transferInfoNotSaved', { type: 'red', ttl: 0 });
    }
    yield* put(actions.clearTransferData());
  };

export const saveInboundTransferData = saving('inbound', 'Inbound');
export const saveOutboundTransferData = saving('outbound', 'Outbound');
