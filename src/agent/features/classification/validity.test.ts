/*
 * Checks when an interaction may be closed and how it is flagged automatically, mostly against one
 * shared mandatory set. Each table row pairs a record with its expected outcome, and the items in
 * the set differ in their flags so that the rows reach different rules.
 */
import { expect, test } from 'vitest';
import type { ClassificationItem, ClassificationSet, DispositionData } from '../../model';
import { applyAutoFlagToSupervisor } from './auto-flag';
import { isDispositionValid } from './validity';

/**
 * Nothing is required by default, so an empty record fails in the mandatory set through the notes
 * rule alone.
 */
const list = (...data: ClassificationItem[]) => ({ isRequired: false, show: true, data });

/**
 * 'Other' exists under two parents, so it must be found by parent as well as by text. Partner
 * requires a number whose field is off, and Order a sub-subject that has no items; neither may
 * block closing.
 */
const settings: ClassificationSet = {
  mode: 'MANDATORY',
  callerTypes: list(
    { description: 'Prospect' },
    { description: 'Customer', claimNoEnabled: true, claimNoRequired: true },
    { description: 'Partner', claimNoEnabled: false, claimNoRequired: true },
  ),
  mainSubjects: list(
    { description: 'Invoice', mainSubjectId: 1, subSubjectRequired: true, autoFlagToSupervisor: true },
    { description: 'Fault', mainSubjectId: 2, subSubjectRequired: false },
    { description: 'Order', mainSubjectId: 3, subSubjectRequired: true },
  ),
  subSubjects: list(
    { description: 'Other', mainSubjectId: 1, subSubjectId: 1 },
    { description: 'Other', mainSubjectId: 2, subSubjectId: 2, notesRequired: true },
  ),
  subSubjectDetails: list({ description: 'Tax', mainSubjectId: 1, subSubjectId: 1 }),
  resolutions: list({ description: 'Refund', autoFlagToSupervisor: true }),
  flagReasonsForSupervisor: list({ description: 'Angry', notesRequired: true }),
};

/**
 * Valid by itself, since a chosen caller type lifts the need for notes; the rows that extend it
 * test the supervisor flag.
 */
const prospect = { callerType: 'Prospect' };

// Invoice with 'Other' fails because that item says nothing about details, which makes 'Tax' a
// required choice. 'Angry' fails for want of notes, but no longer counts once the flag is false.
test.each<[DispositionData, boolean]>([
  [{}, false],
  [{ notes: ' ' }, false],
  [{ notes: 'Wrong number' }, true],
  [{ callerType: 'No longer offered' }, false],
  [prospect, true],
  [{ callerType: 'Customer' }, false],
  [{ callerType: 'Customer', claimNumber: ' ' }, true],
  [{ callerType: 'Partner' }, true],
  [{ mainSubject: 'Order' }, true],
  [{ mainSubject: 'Invoice' }, false],
  [{ mainSubject: 'Invoice', subSubject: 'Other' }, false],
  [{ mainSubject: 'Invoice', subSubject: 'Other', subSubjectDetail: 'Tax' }, true],
  [{ mainSubject: 'Fault' }, true],
  [{ mainSubject: 'Fault', subSubject: 'Other' }, false],
  [{ ...prospect, flagToSupervisor: true }, false],
  [{ ...prospect, flagToSupervisor: true, flagToSupervisorReason: 'Angry' }, false],
  [{ ...prospect, flagToSupervisor: false, flagToSupervisorReason: 'Angry' }, true],
])('%j may be closed: %s', (data, isValid) => {
  expect(isDispositionValid(settings, data, false)).toBe(isValid);
});

test('an optional classification needs its required lists only once it was touched', () => {
  const optional: ClassificationSet = {
    mode: 'OPTIONAL',
    resolutions: { ...list({ description: 'Solved' }), isRequired: true },
  };
  // Only an explicit false skips the checks; undefined is treated like an edited form, and the
  // unchosen resolution then fails it.
  expect([false, true, undefined].map((isEdited) => isDispositionValid(optional, {}, isEdited))).toEqual([
    true,
    false,
    false,
  ]);
});

// Expects an automatic flag to name the resolution as its reason, a flag set by hand to stay
// without one, and a reason without a flag to be dropped.
test.each<[DispositionData, boolean, string | undefined]>([
  [{ mainSubject: 'Invoice', resolution: 'Refund' }, true, '** Refund'],
  [{ mainSubject: 'Invoice', flagToSupervisor: true }, true, undefined],
  [{ mainSubject: 'Fault', flagToSupervisorReason: 'Angry' }, false, undefined],
])('%j is saved with the flag %s and the reason %s', (data, flag, reason) => {
  const saved = applyAutoFlagToSupervisor(data, settings);
  expect([saved.flagToSupervisor, saved.flagToSupervisorReason]).toEqual([flag, reason]);
});
