import type { BuiltInConfiguration } from '../configuration/entries';

export type OutlookConfiguration = BuiltInConfiguration<'outlook'>['plugin'];

/** The environment variable that holds an `OfficeLink` as JSON. The real server has these values built in. */
export const officeLinkVariable = 'KESSA_OFFICE_LINK';

/** Tells the local service's stand-in for the Office integration server where to meet the application. */
export interface OfficeLink {
  registryFile: string;
  configuration: OutlookConfiguration;
}
