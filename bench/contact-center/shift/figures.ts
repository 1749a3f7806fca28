/*
 * Turns the outcome of one simulated shift into several figures. The first figure that is measured
 * starts the shift, and the others read their numbers from the same result. Faults are set against
 * how much was done, while memory and time are set against their first reading.
 */
import type { Figure, Measurement, Workbench } from '../../figure';
import { type Shift, workShift } from './shift';

let shift: Promise<Shift> | undefined;

/** All are taken in one shift. */
function figure(
  name: string,
  unit: string,
  against: string,
  limit: number,
  read: (shift: Shift) => Measurement,
): Figure {
  async function measure(workbench: Workbench) {
    // Keeps the promise rather than its result, so a figure asked for during the shift joins it. A
    // failed shift stays too, and fails the figures after it alike.
    shift ??= workShift(workbench);
    return read(await shift);
  }
  return { name: `A shift: ${name}`, against, unit, limit, measure };
}

function faults(list: string[], among: number): Measurement {
  // The figure holds only a count, so the faults themselves are printed.
  for (const fault of list) console.log(`  - ${fault}`);
  return { ours: list.length, reference: among };
}

/**
 * Last against first: 40, 44 and 46 give 46 against 40. An empty list gives no number on either
 * side.
 */
const growth = (values: number[]): Measurement => ({
  ours: values.at(-1) ?? Number.NaN,
  reference: values[0] ?? Number.NaN,
});
const afterFirst = 'after the first 30 interactions';

export const shiftFigures = [
  figure(
    'what the service lacks, has twice or shows otherwise',
    'records',
    'that the screen took as saved',
    0,
    (shift) => faults(shift.differences, shift.saved),
  ),
  figure('uncaught errors', 'times', 'an interaction', 0, (shift) => faults(shift.uncaughtErrors, shift.interactions)),
  figure('heap at its end', 'MB', afterFirst, 1.15, ({ footprints }) => growth(footprints.map(({ heap }) => heap))),
  figure('nodes at its end', 'nodes', afterFirst, 1.15, ({ footprints }) =>
    growth(footprints.map(({ nodes }) => nodes)),
  ),
  figure('listeners at its end', 'listeners', afterFirst, 1.15, ({ footprints }) =>
    growth(footprints.map(({ listeners }) => listeners)),
  ),
  figure('its last 30 interactions', 's', 'for the first 30', 1.1, ({ seconds }) => growth(seconds)),
];
