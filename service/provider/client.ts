export const issuerPath = '/user';
export const signInPath = `${issuerPath}/sign-in`;

/** The desktop application. It is a public client: PKCE stands in for a secret, which it could not keep. */
export const client = { id: 'kessa.orvane.localhost', redirectUri: 'orvane://ststoken' };
