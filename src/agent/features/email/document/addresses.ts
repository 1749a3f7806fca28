// Anything else would be resolved against the application's own address, also after a no-break space.
const loadable = /^[\t\n\f\r ]*(https?:\/\/|data:image\/|cid:)/i;
const openable = /^[\t\n\f\r ]*(https?:\/\/|mailto:|tel:)/i;

export const isLoadable = (address: string) => loadable.test(address);
export const isOpenable = (address: string) => openable.test(address);

// An address runs to the next blank. Unless it ends in a comma, its sizes follow, up to one.
const candidate = /([^\t\n\f\r ,][^\t\n\f\r ]*)((?<=,)|[^,]*)/g;

export function isLoadableSet(sources: string): boolean {
  return [...sources.matchAll(candidate)].every(
    ([, address = '', sizes]) => isLoadable(address) && !sizes?.includes('('),
  );
}

/** Escapes and variables could spell any address. */
export function namesOnlyLoadable(cssValue: string): boolean {
  if (/\\|(var|attr|image-set|src)\(/i.test(cssValue)) return false;
  const [, ...addresses] = cssValue.split(/url\([\t\n\f\r ]*['"]?/i);
  return addresses.every(isLoadable);
}

const movesTheWindow = /app-region/i;

/** The declarations of a received style, less those that would load from the application or reach into its page. */
export function inertStyle(declarations: string): string {
  if (namesOnlyLoadable(declarations) && !movesTheWindow.test(declarations)) return declarations;
  const { style } = document.createElement('p');
  style.cssText = declarations;
  // The browser has now resolved the escapes. A shorthand with a variable shows as parts without a value.
  for (const property of Array.from(style)) {
    const value = style.getPropertyValue(property);
    const isForeign = property.startsWith('--') || movesTheWindow.test(property);
    if (!value || isForeign || !namesOnlyLoadable(value)) style.removeProperty(property);
  }
  return style.cssText;
}
