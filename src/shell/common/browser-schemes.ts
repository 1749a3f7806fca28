/** Addresses that the browser deals with itself. For any other it would ask the system for an application. */
export const browserSchemes = /^(https?|about|blob|data|javascript|chrome):/;
