/** What of an address may be logged: codes and tokens travel in its query and fragment. */
export function withoutQueryAndFragment(address: string): string {
  return address.replace(/[?#].*/s, '');
}
