/*
 * Holds the fixed caller ids, IVR menus and transfer form fields that the call routes answer with
 * or look up.
 */
import type { BackendTransferTemplate } from '#shared/contact-center/calls';
import type { BackendCallerId, BackendIvr } from '#shared/contact-center/directory';

export const serviceNumber = '+1 202 555 0150';

export const callerIds: BackendCallerId[] = [
  { callingName: 'Halden Support', callingNumber: serviceNumber, callerIdType: 'Team' },
  { callingName: 'Halden', callingNumber: '+1 202 555 0140', callerIdType: 'Global' },
  { callingName: 'Halden Billing', callingNumber: '+1 202 555 0160', callerIdType: 'Other' },
];

/**
 * `Required` makes the name certain, since a forward to an IVR passes it on as the destination.
 */
export const ivrs: Required<BackendIvr>[] = [
  { ivrId: 301, ivrName: 'Card payment' },
  { ivrId: 302, ivrName: 'Satisfaction survey' },
];

/**
 * The numbering follows the array order: 'Notes', the third entry, gets id 3 but controlPosition
 * and persistenceIndex 2. Inserting a field renumbers those after it.
 */
export const transferFields: NonNullable<BackendTransferTemplate['clientTransferInformationFieldDefinitionList']> = [
  {
    controlLabel: 'Reason',
    controlType: 'DROP_DOWN_LIST' as const,
    controlTypeId: 3,
    dropDownValues: ['Needs a specialist', 'Wrong department', 'Complaint'],
  },
  { controlLabel: 'Customer number', controlType: 'SINGLE_LINE_TEXT_BOX' as const, controlTypeId: 1 },
  { controlLabel: 'Notes', controlType: 'MULTI_LINE_TEXT_BOX' as const, controlTypeId: 2 },
].map((field, index) => ({
  ...field,
  id: index + 1,
  controlPosition: index,
  persistenceIndex: index,
  required: false,
}));
