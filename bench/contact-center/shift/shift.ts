/*
 * Runs an agent's shift of several rounds and collects what it leaves behind: differences between
 * screen and service, uncaught errors, footprints and times. A round takes the works in a shuffled
 * order and gives some of them a trouble, which strikes while the interaction is under way. One
 * desk, with its ledger, and one dice serve the whole shift, so the comparison at the end covers
 * the rounds together. A failing interaction stops the shift with an error that says where it was.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Workbench } from '../../figure';
import { startSignedIn } from '../../host/product';
import { Desk, until } from './desk';
import { Dice } from './dice';
import { type Footprint, footprintOf } from './footprint';
import { type Work, works } from './interactions';
import { type Trouble, troubles } from './troubles';

/**
 * Printed when the shift starts, so that a run's order and troubles can be asked for again through
 * `SHIFT_SEED`. Without it, the last six digits of the clock are taken.
 */
const seed = Number(process.env.SHIFT_SEED ?? Date.now() % 1_000_000);
const rounds = Number(process.env.SHIFT_ROUNDS ?? 10);

/** Of an undisturbed interaction. */
const steps = 5;

export interface Shift {
  interactions: number;
  /** How many classifications, lines and replies the screen took as saved. */
  saved: number;
  differences: string[];
  uncaughtErrors: string[];
  /** After each round of 30 interactions. */
  footprints: Footprint[];
  /** What each round took. */
  seconds: number[];
}

/**
 * Has no `g` flag: with one, `test` would remember its position from one line to the next and skip
 * matches.
 */
const uncaught = /\[Unhandled error\]|unhandledRejection|uncaughtException|Error in the worker of|Error handling /;

/** What no code expected: in the application's log, and in all that the local service has printed. */
function errorsIn(userData: string): string[] {
  const linesOf = (...path: string[]) => readFileSync(join(userData, ...path), 'utf8').split('\n');
  return [
    ...readdirSync(join(userData, 'logs')).flatMap((name) =>
      linesOf('logs', name).filter((line) => uncaught.test(line)),
    ),
    ...linesOf('local-service.log').filter((line) => line.includes('Error')),
  ];
}

/** The trouble begins after some steps. */
async function workThrough(desk: Desk, work: Work, trouble: Trouble | undefined, stepsBefore: number): Promise<void> {
  // A placeholder for the type checker; the promise's executor runs at once and puts `resolve` in
  // its place.
  let end = () => {};
  const isOver = new Promise<void>((resolve) => {
    end = resolve;
  });
  let step = 0;
  let struck: Promise<void> | undefined;
  await work.run(desk, async () => {
    // True for a single pause: with `stepsBefore` at 2, the first two pauses return and the third
    // strikes.
    if (step++ !== stepsBefore) return;
    struck = trouble?.strike(desk, isOver);
    // What the agent does itself has to be finished before the work goes on. Other troubles run
    // alongside it and are awaited at the end.
    if (trouble?.isOwn) await struck;
  });
  // Must come before `struck` is awaited: a strike may be waiting for `isOver`, and would
  // otherwise never lift its outage.
  end();
  await struck;
  await desk.compareStatus();
}

async function workRound(desk: Desk, dice: Dice): Promise<void> {
  const order = dice.shuffled(works);
  // Positions of the works that may be disturbed, in random order. 25 of the 29 qualify, and the
  // first nine of them get one trouble each. For a delicate work `indexOf` gives -1, and for the
  // other 16 a position past the last trouble; both look up `undefined`, which means no trouble.
  const disturbed = dice.shuffled([...order.keys()].filter((index) => !order[index]?.isDelicate));
  for (const [index, work] of order.entries()) {
    const trouble = troubles[disturbed.indexOf(index)];
    const stepsBefore = dice.below(steps);
    const what = `${index + 1}, "${work.label}"${trouble ? ` with "${trouble.label}" after step ${stepsBefore}` : ''}`;
    // Names the interaction and its trouble, and keeps the original error as the cause.
    await workThrough(desk, work, trouble, stepsBefore).catch((error) => {
      throw new Error(`The shift came to a halt at interaction ${what}.`, { cause: error });
    });
  }
}

export async function workShift(workbench: Workbench): Promise<Shift> {
  console.log(`(SHIFT_SEED=${seed})`);
  // A long cut of the hubs would otherwise take half a minute.
  const { service, host } = await startSignedIn(workbench, 'agent', (prepared) =>
    prepared.control('center-settings', { disconnectSeconds: 5, reconnectMs: 1000 }),
  );
  const uncaughtErrors: string[] = [];
  host.on('pageerror', ({ message, stack }) => uncaughtErrors.push(stack ?? message));
  const desk = new Desk(host, service);
  const dice = new Dice(seed);
  const footprints: Footprint[] = [];
  const seconds: number[] = [];
  await desk.sitDown();

  for (let round = 1; round <= rounds; round++) {
    const start = performance.now();
    await workRound(desk, dice);
    const time = (performance.now() - start) / 1000;
    // Comes after the time is taken and before the footprint, so that leftover toasts count in
    // neither.
    await desk.closeToasts();
    const footprint = await footprintOf(host);
    seconds.push(time);
    footprints.push(footprint);
    const { heap, nodes, listeners } = footprint;
    console.log(`  round ${round}: ${time.toFixed()} s, ${heap.toFixed(1)} MB, ${nodes} nodes, ${listeners} listeners`);
  }

  // Some of it may still be on its way.
  await until('no difference', async () => (await desk.differences()).length === 0).catch(() => {});
  // The wait above gives up silently. Differences that remain are not lost, because they are asked
  // for afresh in the result.
  const { entries } = desk.ledger;
  const inDoubt = entries.filter(({ isInDoubt }) => isInDoubt).length;
  console.log(`  ${inDoubt} classifications were closed while a failure was told, and may be missing`);
  // With 10 rounds of 30, `interactions` is 300. `saved` leaves out the entries in doubt, since
  // the service may rightly lack them.
  return {
    interactions: rounds * works.reduce((sum, { count = 1 }) => sum + count, 0),
    saved: entries.length - inDoubt,
    differences: await desk.differences(),
    uncaughtErrors: [...uncaughtErrors, ...errorsIn(service.folder)],
    footprints,
    seconds,
  };
}
