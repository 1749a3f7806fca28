/*
 * Merges the controls of the separate areas into one table, from which the routes and the types
 * for callers are derived. A control's key becomes the last part of its path, so keys have to be
 * unique across the areas: with two equal keys, the later spread silently wins. A control added to
 * one of the spread objects appears here without a further edit.
 */
import { accountControls } from '../accounts/controls';
import { apiControls } from '../api/controls';
import { callControls } from '../contact-center/calls/controls';
import { chatControls } from '../contact-center/chats/controls';
import { classificationControls } from '../contact-center/classification/controls';
import { contactCenterControls } from '../contact-center/controls';
import { emailControls } from '../contact-center/email/controls';
import { monitoringControls } from '../contact-center/monitoring/controls';
import { localizationControls } from '../localization/controls';
import { supportControls } from '../support/controls';
import { updateControls } from '../updates/controls';
import type { ValuesOf } from './fields';
import { serviceControls } from './service-controls';

export type { Outcome } from './control';

/** What a person or a test can make happen. The control page and the command line both show this table. */
export const controls = {
  ...accountControls,
  ...contactCenterControls,
  ...callControls,
  ...classificationControls,
  ...chatControls,
  ...emailControls,
  ...monitoringControls,
  ...apiControls,
  ...localizationControls,
  ...updateControls,
  ...supportControls,
  ...serviceControls,
};

export type ControlName = keyof typeof controls;
/**
 * Partial, because `parseValues` puts the initial value wherever a caller leaves one out.
 */
export type ControlValues<Name extends ControlName> = Partial<ValuesOf<(typeof controls)[Name]['fields']>>;
