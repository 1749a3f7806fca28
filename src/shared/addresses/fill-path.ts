/** The names after a colon in a path such as "/chats/:id/close". */
export type NamesIn<Path> = Path extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer Below}`
    ? Name | NamesIn<Below>
    : Rest
  : never;

/** The values are percent-encoded, so that none adds a segment or a query. */
export function fillPath<Path extends string>(path: Path, values: Record<NamesIn<Path>, string | number>): string {
  return path.replace(/:(\w+)/g, (_match, name: NamesIn<Path>) => encodeURIComponent(values[name]));
}
