import type { BackendCallerId, BackendIvr } from '#shared/contact-center/directory';

export const serviceNumber = '+1 202 555 0150';

export const callerIds: BackendCallerId[] = [
  { callingName: 'Halden Support', callingNumber: serviceNumber, callerIdType: 'Team' },
  { callingName: 'Halden', callingNumber: '+1 202 555 0140', callerIdType: 'Global' },
  { callingName: 'Halden Billing', callingNumber: '+1 202 555 0160', callerIdType: 'Other' },
];

export const ivrs: Required<BackendIvr>[] = [
  { ivrId: 301, ivrName: 'Card payment' },
  { ivrId: 302, ivrName: 'Satisfaction survey' },
];
