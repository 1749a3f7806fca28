/** Addresses that the browser deals with itself. For any other it would ask the system for an application. */
export const browserSchemes = /^(https?|about|blob|data|javascript|chrome):/;

/** These, and what else the user's web browser opens: no application may claim them. */
export const isBrowserScheme = (name: string): boolean =>
  browserSchemes.test(`${name.toLowerCase()}:`) ||
  /^(file|ftp|wss?|view-source|devtools|chrome-extension)$/i.test(name);
