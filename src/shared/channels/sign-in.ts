/** The `error` of the redirect with which the login window's own button ends a sign-in. No provider sends it. */
export const signInCancelled = 'cancelled_in_login_window';
