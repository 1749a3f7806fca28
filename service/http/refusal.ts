/** A request that can't be met, with what its sender should know. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
  ) {
    super(message);
  }
}

export function found<Item>(item: Item | undefined, what: string): Item {
  if (item === undefined) throw new Refusal(404, `There is no such ${what}.`);
  return item;
}
