/*
 * Keeps the form that is filled in for a transfer and the progress of saving its data for the
 * inbound and the outbound side. The template is loaded first, saveTransferControl then writes
 * answers into it, and updateValidation works out whether it is complete. Validity is stored and
 * not derived on reading, so updateValidation has to be dispatched after each change that may
 * affect it.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { TransferField, TransferFields } from '#shared/contact-center/calls';
import { type TransferControlType, TransferDataEntryMode } from '../model';
import { failed, loading, type RequestState, settled } from './requests';
import type { RootState } from './root';

export interface TransferControl {
  id?: number;
  label: string;
  value?: string;
  required?: boolean;
  desc?: string;
  persistenceIndex?: number;
  position?: number;
  tooltip?: string;
  type?: TransferControlType;
  dropDownValues?: string[];
  controlTypeId?: number;
}

export interface TransferTemplate {
  dataEntryMode?: TransferDataEntryMode;
  controls: TransferControl[];
}

export type { TransferField };

export interface TransferData extends TransferFields {
  callId?: string;
}

export interface CallTransferState {
  template: RequestState<TransferTemplate | undefined>;
  saveInbound: RequestState<TransferData | undefined>;
  saveOutbound: RequestState<TransferData | undefined>;
  isValid: boolean;
  isCallTransferInError: boolean;
}

const noData: TransferData = { clientTransferInformationFieldDataList: [] };

const initialState: CallTransferState = {
  template: settled({ controls: [] }),
  saveInbound: settled(noData),
  saveOutbound: settled(noData),
  isValid: false,
  isCallTransferInError: false,
};

export const callTransferSlice = createSlice({
  name: 'callTransfer',
  initialState,
  reducers: {
    setTransferTemplateRequested(state) {
      // The old template is dropped while a new one loads, so its controls read as undefined,
      // whereas the initial state has an empty list.
      state.template = loading(undefined);
    },
    setTransferTemplateFailed(state) {
      state.template = failed(undefined);
    },
    setTransferTemplateSucceeded(state, { payload }: PayloadAction<TransferTemplate>) {
      state.template = settled(payload);
    },
    saveTransferControl(state, { payload }: PayloadAction<TransferControl>) {
      const controls = state.template.value?.controls ?? [];
      // The label is the key of a control. Without a template, or with an unknown label, nothing
      // is stored here.
      const index = controls.findIndex(({ label }) => label === payload.label);
      // Replaces the control as a whole. A property that the payload leaves out, such as required,
      // is lost and not merged from the old one.
      if (index >= 0) controls[index] = { ...payload };
    },
    updateValidation(state) {
      const { dataEntryMode, controls = [] } = state.template.value ?? {};
      const isMandatory = dataEntryMode === TransferDataEntryMode.MANDATORY;
      // In mandatory mode each control needs a value; otherwise only the required ones do. Two
      // controls with values "x" and none are invalid in mandatory mode, but valid otherwise if
      // the second is not required. With no controls or no template the result is true.
      state.isValid = controls.every(({ value, required }) => value || !(required || isMandatory));
    },
    setInboundDataSaveRequested(state, { payload }: PayloadAction<TransferData>) {
      state.saveInbound = loading(payload);
    },
    setInboundDataSaveFailed(state) {
      // A failure puts back the empty data, while a success leaves undefined. The outbound side
      // follows the same rule.
      state.saveInbound = failed(noData);
    },
    setInboundDataSaveSucceeded(state) {
      state.saveInbound = settled(undefined);
    },
    setOutboundDataSaveRequested(state, { payload }: PayloadAction<TransferData>) {
      state.saveOutbound = loading(payload);
    },
    setOutboundDataSaveFailed(state) {
      state.saveOutbound = failed(noData);
    },
    setOutboundDataSaveSucceeded(state) {
      state.saveOutbound = settled(undefined);
    },
    setIsCallTransferInError(state, { payload }: PayloadAction<boolean>) {
      state.isCallTransferInError = payload;
    },
    clearTransferData: () => initialState,
  },
});

export const callTransferActions = callTransferSlice.actions;

export const selectTransferTemplateControls = (state: RootState) => state.callTransfer.template.value?.controls;
export const selectIsTransferInfoValid = (state: RootState) => state.callTransfer.isValid;
