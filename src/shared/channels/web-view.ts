/** A web view that must send headers attaches with this empty page, and then loads its real address. */
export const webviewInitialNavigationUrl: string = 'data:text/html,';
