import * as v from 'valibot';
import { answering, endpoint } from './endpoint';

const text = v.optional(v.string());
const filledText = v.pipe(v.string(), v.nonEmpty());
const milliseconds = v.pipe(v.number(), v.minValue(0));

/** What the called party sees. */
const callingIdentity = { callingName: text, callingNumber: text };

export const callEndpoints = {
  end: endpoint('DELETE', '/api/call/:sessionId/:callId'),
  hold: endpoint('POST', '/api/call/hold/:sessionId/:callId', { body: v.object({ hold: v.boolean() }) }),
  /** The agent speaks with the target, and the other of the two calls is held. */
  switchCalls: endpoint('POST', '/api/call/switch-calls/:sessionId', {
    body: v.object({
      callType: v.picklist(['CONFERENCE', 'INBOUND', 'OUTBOUND']),
      originCallId: filledText,
      targetCallId: filledText,
      requestId: filledText,
    }),
  }),
  toggleMute: endpoint('POST', '/api/call/mute/:sessionId/:callId'),
  record: endpoint('POST', '/api/record/:direction/:sessionId/:callId'),
  pauseRecording: endpoint('POST', '/api/record/:direction/pause/:sessionId/:callId'),
};

export const callTransferModes = ['BLIND', 'CONTROLLED_START', 'CONTROLLED_COMPLETE', 'CONTROLLED_ABORT'] as const;
export type CallTransferMode = (typeof callTransferModes)[number];

export const forwardEndpoints = {
  toNumber: endpoint('POST', '/api/forward/:direction/clid/:sessionId', {
    body: v.object({
      callId: filledText,
      orgName: text,
      orgNumber: text,
      callTransferMode: v.picklist(callTransferModes),
      /** The number between "$xfer-P-0-" (check the destination's status) or "$xfer-P-1-", and "$". */
      dstNumber: v.pipe(v.string(), v.regex(/^\$xfer-P-[01]-[^$]+\$$/)),
      timeout: milliseconds,
    }),
  }),
  toIvr: endpoint('POST', '/api/forward/:direction/ivr/:sessionId/:callId/:ivrId'),
  toDataIvr: endpoint('POST', '/api/forward/:direction/data/ivr/:sessionId/:callId/:ivrId'),
  toSurveyIvr: endpoint('POST', '/api/forward/:direction/survey/ivr/:sessionId/:callId/:ivrId'),
  toQueue: endpoint('POST', '/api/forward/inbound/queue/:sessionId/:callId/:queueId'),
};

export interface BackendConferenceMember {
  memberId: string;
  orgName?: string;
  destinationNumber?: string;
  isOrganizer?: boolean;
  isRequired?: boolean;
}

export const conferenceEndpoints = {
  members: endpoint('GET', '/api/conf/:sessionId', { answer: answering<BackendConferenceMember[]>() }),
  prepare: endpoint('POST', '/api/conf/prepare/:sessionId', {
    body: v.object({ ...callingIdentity, destPhoneNumber: filledText, milliSecondsTimeout: milliseconds }),
  }),
  prepareIvr: endpoint('POST', '/api/conf/ivr/prepare/:sessionId', {
    body: v.object({ ...callingIdentity, ivrId: v.pipe(v.number(), v.integer()), milliSecondsTimeout: milliseconds }),
  }),
  /** Merges the prepared leg into the conference, or drops it. */
  complete: endpoint('POST', '/api/conf/complete/:sessionId', { body: v.object({ accepted: v.boolean() }) }),
  remove: endpoint('DELETE', '/api/conf/:sessionId/:memberId'),
};

export interface BackendDialoutInfo {
  dialoutId?: string;
  /** "CALLBACK", "AUTODIAL" or "CLICK2DIAL". */
  trnName?: string;
  clientCallTrackingInfo?: { callerType?: string; mainSubject?: string; subSubject?: string; notes?: string };
  extraInfo?: string;
  destination?: string;
  screenPopUrl?: string;
}

export const dialoutEndpoints = {
  /** The request's id becomes the call's. */
  dialout: endpoint('POST', '/api/dialout/:sessionId', {
    body: v.object({ requestId: filledText, phoneNumber: filledText, ...callingIdentity }),
  }),
  serverInitiated: endpoint('GET', '/api/dialout/server/v2/:sessionId/:callId', {
    answer: answering<BackendDialoutInfo>(),
  }),
};

export const transferEntryModes = ['DISABLED', 'OPTIONAL', 'OPTIONAL_WITH_WARNINGS', 'MANDATORY'] as const;

export interface BackendTransferTemplate {
  dataEntryMode?: (typeof transferEntryModes)[number];
  clientTransferInformationFieldDefinitionList?: {
    id?: number;
    desc?: string;
    controlLabel: string;
    persistenceIndex?: number;
    controlPosition?: number;
    required?: boolean;
    controlTooltip?: string;
    controlType?: 'UNKNOWN' | 'SINGLE_LINE_TEXT_BOX' | 'MULTI_LINE_TEXT_BOX' | 'DROP_DOWN_LIST';
    dropDownValues?: string[];
    controlTypeId?: number;
    value?: string;
  }[];
}

const transferField = v.object({
  data: v.string(),
  fieldId: v.optional(v.number()),
  fieldName: v.string(),
  fieldTypeId: v.optional(v.number()),
  persistenceIndex: v.optional(v.number()),
});

/** A filled field, as it travels with a transferred call. */
export type TransferField = v.InferOutput<typeof transferField>;

const transferFields = v.object({ clientTransferInformationFieldDataList: v.array(transferField) });
export type TransferFields = v.InferOutput<typeof transferFields>;

export const transferDataEndpoints = {
  template: endpoint('GET', '/api/transfer/template/:sessionId', { answer: answering<BackendTransferTemplate>() }),
  saved: endpoint('GET', '/api/transfer/:direction/data/:sessionId/:callId', { answer: answering<TransferFields>() }),
  save: endpoint('POST', '/api/transfer/:direction/data/:sessionId/:callId', { body: transferFields }),
};
