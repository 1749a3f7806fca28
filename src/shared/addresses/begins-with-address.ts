/** As text, "https://host" would also begin "https://host.evil". A prefix that is no address counts as text. */
export function beginsWithAddress(address: string, prefix: string): boolean {
  if (!address.startsWith(prefix)) return false;
  return !URL.canParse(prefix) || (URL.canParse(address) && new URL(address).origin === new URL(prefix).origin);
}
