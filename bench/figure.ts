export interface Measurement {
  ours: number;
  reference: number;
}

/** What a figure may use while it is measured. */
export interface Workbench {
  /** An empty folder. */
  folder: string;
  /** Has `folder` as the user's home, and a display of its own. */
  env: NodeJS.ProcessEnv;
  /** Runs when the figure is done, the latest first. */
  afterwards(cleanUp: () => unknown): void;
}

/** A promise of ours, as a ratio to something measured in the same run: times alone say more about the machine. */
export interface Figure {
  name: string;
  /** What `reference` is. */
  against: string;
  unit: string;
  /** The highest ratio that passes. */
  limit: number;
  measure(workbench: Workbench): Promise<Measurement>;
}

export const median = (values: number[]) =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** The medians of turns taken alternately, so that other load hits both alike. The first turn only warms up. */
export async function sideBySide(turns: number, sides: Record<keyof Measurement, () => Promise<number>>) {
  const ours: number[] = [];
  const reference: number[] = [];
  for (let turn = 0; turn <= turns; turn++) {
    ours.push(await sides.ours());
    reference.push(await sides.reference());
  }
  return { ours: median(ours.slice(1)), reference: median(reference.slice(1)) };
}
