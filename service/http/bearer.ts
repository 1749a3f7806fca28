/** The token of an `Authorization` header. */
export const bearerOf = (authorization = '') => /^Bearer (\S+)$/i.exec(authorization)?.[1];
