/** An address as it may be logged: its query and its fragment can hold sign-in codes and tokens. */
export function withoutQuery(address: string): string {
  return address.replace(/[?#].*/s, '');
}
