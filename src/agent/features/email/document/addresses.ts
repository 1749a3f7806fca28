// Anything else would be resolved against the application's own address.
const loadable = /^\s*(https?:\/\/|data:image\/|cid:)/i;
const openable = /^\s*(https?:\/\/|mailto:|tel:)/i;

export const isLoadable = (address: string) => loadable.test(address);
export const isOpenable = (address: string) => openable.test(address);

export const isLoadableSet = (sources: string) => sources.split(/,\s+|(?<=\s\S+),/).every(isLoadable);

/** Escapes and variables could spell any address. */
export function namesOnlyLoadable(cssValue: string): boolean {
  if (/\\|(var|attr|image-set|src)\(/i.test(cssValue)) return false;
  return [...cssValue.matchAll(/url\(\s*['"]?([^)]*)/gi)].every(([, address = '']) => isLoadable(address));
}

/** The declarations of a received style, less those that would load from the application or read from its page. */
export function inertStyle(declarations: string): string {
  if (namesOnlyLoadable(declarations)) return declarations;
  const { style } = document.createElement('p');
  style.cssText = declarations;
  // The browser has now resolved the escapes. A shorthand with a variable shows as parts without a value.
  for (const property of Array.from(style)) {
    const value = style.getPropertyValue(property);
    if (!value || property.startsWith('--') || !namesOnlyLoadable(value)) style.removeProperty(property);
  }
  return style.cssText;
}
