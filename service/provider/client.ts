import deployment from '../../deployments/local.json';

export const issuerPath = '/user';
export const signInPath = `${issuerPath}/sign-in`;

const { clientId, clientSecret, redirectUri } = deployment.plugins.authentication;

/** The desktop application, as the local deployment describes it. */
export const client = { id: clientId, secret: clientSecret, redirectUri };
