/*
 * Loads the template for transfer data, and reads and saves that data for a call. The template is
 * reshaped for the store, whereas saved data is returned as the backend gave it.
 */
import { type TransferFields, transferDataEndpoints } from '#shared/contact-center/calls';
import { type CallDirection, TransferControlType, TransferDataEntryMode } from '../model';
import type { TransferTemplate } from '../state';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

export const TransferDataApi = {
  async getTransferTemplate(sessionId: string): Promise<TransferTemplate> {
    AppManager.validateParams('Please provide a sessionId to getTransferTemplate', sessionId);
    const template = await callBackend(transferDataEndpoints.template, { sessionId });
    // A missing template or list leads to no controls rather than an error.
    const fields = template?.clientTransferInformationFieldDefinitionList ?? [];
    // Fields without an id are dropped. The entry mode and control types are looked up in the
    // enums, so a key that an enum lacks becomes undefined.
    return {
      dataEntryMode: template?.dataEntryMode && TransferDataEntryMode[template.dataEntryMode],
      controls: fields
        .filter(({ id }) => id)
        .map((field) => ({
          id: field.id,
          desc: field.desc,
          label: field.controlLabel,
          persistenceIndex: field.persistenceIndex,
          position: field.controlPosition,
          required: field.required,
          tooltip: field.controlTooltip,
          type: field.controlType && TransferControlType[field.controlType],
          dropDownValues: field.dropDownValues,
          controlTypeId: field.controlTypeId,
          value: field.value,
        })),
    };
  },

  getTransferData: (sessionId: string, callId: string, direction: CallDirection) =>
    callBackend(transferDataEndpoints.saved, { direction, sessionId, callId }),

  // Resolves to true only after the backend has accepted the data; a failure rejects, and false is
  // never returned.
  async saveTransferData(sessionId: string, data: TransferFields, direction: CallDirection, callId: string) {
    await callBackend(transferDataEndpoints.save, { direction, sessionId, callId }, { body: data });
    return true;
  },
};
