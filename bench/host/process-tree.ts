import { readdirSync, readFileSync } from 'node:fs';

/** Of something that `read` takes from a process's files, for a process and all that it started. */
export function sumOverTree(root: number | undefined, read: (folder: string) => number): number {
  const all = readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .flatMap((pid) => {
      try {
        const folder = `/proc/${pid}`;
        const parent = Number(statFields(folder)[1]);
        return [{ pid: Number(pid), parent, value: read(folder) }];
      } catch {
        // It has ended meanwhile.
        return [];
      }
    });
  const sumOf = (processes: typeof all): number =>
    processes.reduce((sum, { pid, value }) => sum + value + sumOf(all.filter(({ parent }) => parent === pid)), 0);
  return sumOf(all.filter(({ pid }) => pid === root));
}

/** Those after the program's name, which may hold anything. */
function statFields(folder: string): string[] {
  return readFileSync(`${folder}/stat`, 'utf8').split(') ').at(-1)?.split(' ') ?? [];
}

/** In milliseconds. */
export const processorTime = (root: number | undefined) =>
  sumOverTree(root, (folder) =>
    statFields(folder)
      .slice(11, 15)
      .reduce((sum, hundredths) => sum + Number(hundredths) * 10, 0),
  );

/** In megabytes. What processes share counts once, in equal parts. */
export const memory = (root: number | undefined) =>
  sumOverTree(root, (folder) => {
    const [, kilobytes] = /^Pss: +(\d+)/m.exec(readFileSync(`${folder}/smaps_rollup`, 'utf8')) ?? [];
    return Number(kilobytes) / 1024;
  });
