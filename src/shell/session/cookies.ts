/*
 * Lists, removes and clears the browser's cookies through its storage commands. The target is
 * asked for at each call, so the object can be made before the browser runs.
 */
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../api/session';
import type { Target } from '../browser/connection';

function isSentTo({ hostname, pathname }: URL, { domain, path }: Protocol.Network.Cookie): boolean {
  const hostFits = domain.startsWith('.') ? `.${hostname}`.endsWith(domain) : hostname === domain;
  // The closing slashes keep the path "/doc" from fitting "/docs".
  return hostFits && `${pathname}/`.startsWith(path.endsWith('/') ? path : `${path}/`);
}

export function cookiesOf(browser: () => Target): Session['cookies'] {
  const all = async () => (await browser().send('Storage.getCookies', {})).cookies;
  return {
    list: async () =>
      (await all()).map(({ name, value, domain, path, secure }) => ({ name, value, domain, path, secure })),
    async remove(url, name) {
      // The browser itself can only set cookies; one that has expired replaces its namesake and goes.
      const cookies = (await all())
        .filter((cookie) => cookie.name === name && isSentTo(new URL(url), cookie))
        .map((cookie) => ({ ...cookie, value: '', expires: 1 }));
      if (cookies.length > 0) await browser().send('Storage.setCookies', { cookies });
    },
    clear: async () => void (await browser().send('Storage.clearCookies', {})),
  };
}
