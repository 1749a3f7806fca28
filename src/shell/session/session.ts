import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Application } from '../api/application';
import type { DeviceType, Session, SessionEvents } from '../api/session';
import type { Browser } from '../browser/browser';
import { Sharing, sharingSwitch } from '../capture/sharing';
import type { Displays } from '../desktop/displays';
import { Emitter } from '../emitter';
import { Partitions } from '../guest/partitions';
import { exposeApplicationMenu } from '../menu/menus';
import { pageOfTarget } from '../page/pages';
import type { TestChannel } from '../test-channel';
import { ApplicationOrigin } from './application-origin';
import { cookiesOf } from './cookies';
import { MediaPermissions } from './media-permissions';
import { schemeHandlers } from './schemes';
import { Spellchecker } from './spellchecker';
import { closeStrayWindows } from './stray-windows';
import { defaultUserAgent, noteVersion } from './user-agent';

/** What every page lives in, once the browser runs. */
export interface RunningSession {
  browser: Browser;
  app: Application;
  tests: TestChannel;
  origin: ApplicationOrigin;
  partitions: Partitions;
  spellchecker: Spellchecker;
  media: MediaPermissions;
  sharing: Sharing;
}

let running: RunningSession | undefined;
let userAgent: string | undefined;
let isUserAgentFixed = false;
let allowedDevices: readonly string[] = [];

/** The browser's names for the interfaces that pages reach devices through. */
const deviceFeatures: Record<DeviceType, string> = {
  hid: 'WebHID',
  usb: 'WebUSB',
  serial: 'Serial',
  bluetooth: 'WebBluetooth',
};

export function runningSession(): RunningSession {
  if (!running) throw new Error('The session exists only after app.ready().');
  return running;
}

class ShellSession extends Emitter<SessionEvents> implements Session {
  /** Known before the session starts. */
  profileFolder = () => '';
  readonly cookies = cookiesOf(() => runningSession().browser.connection.browser);
  readonly spellchecker = new Spellchecker();

  get userAgent(): string {
    userAgent ??= defaultUserAgent(this.profileFolder());
    return userAgent;
  }

  set userAgent(text: string) {
    if (isUserAgentFixed) throw new Error('The user agent comes too late: the browser has been started.');
    userAgent = text;
  }

  clearPartition(name: string): Promise<void> {
    return runningSession().partitions.clear(name);
  }

  onScheme(name: string, handler: (url: string) => void): void {
    schemeHandlers.set(name.toLowerCase(), handler);
  }

  hasScheme(name: string): boolean {
    return schemeHandlers.has(name.toLowerCase());
  }

  removeScheme(name: string): void {
    schemeHandlers.delete(name.toLowerCase());
  }

  allowDevices(types: readonly DeviceType[]): void {
    allowedDevices = types;
  }

  async setHeaders(headers: Record<string, string>): Promise<void> {
    const requestHeaders = Object.entries(headers).map(([header, value]) => ({ header, operation: 'set', value }));
    // A rule that excludes nothing would leave out the pages themselves.
    const rule = {
      id: 1,
      condition: { excludedResourceTypes: ['csp_report'] },
      action: { type: 'modifyHeaders', requestHeaders },
    };
    const change = { removeRuleIds: [rule.id], addRules: requestHeaders.length > 0 ? [rule] : [] };
    await runningSession().browser.control.evaluate(
      `chrome.declarativeNetRequest.updateSessionRules(${JSON.stringify(change)})`,
    );
  }

  allowMedia(origin: string): () => void {
    return runningSession().media.allow(origin);
  }
}

export const session = new ShellSession();

/** For the browser's command line: names and values. */
export function sessionSwitches(): [name: string, value?: string][] {
  isUserAgentFixed = true;
  const refused = Object.entries(deviceFeatures).flatMap(([type, name]) => (allowedDevices.includes(type) ? [] : name));
  // Its picker would offer the screen to any page, also in a frame that the shell's scripts don't reach.
  refused.push('GetDisplayMedia');
  // A page that came back from that cache would have missed its messages, and would not get its scripts anew.
  const switches: [string, string?][] = [
    ['disable-back-forward-cache'],
    ['disable-blink-features', refused.join()],
    sharingSwitch,
  ];
  return userAgent ? [...switches, ['user-agent', userAgent]] : switches;
}

export async function startSession(
  browser: Browser,
  app: Application,
  displays: Displays,
  tests: TestChannel,
): Promise<void> {
  const folder = app.folder('application');
  const { name = app.name } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const origin = new ApplicationOrigin(name, folder);
  const { spellchecker } = session;
  const partitions = new Partitions(join(browser.profileFolder, 'partitions.json'), origin.site, session.cookies);
  const media = new MediaPermissions(browser.connection.browser);
  const sharing = new Sharing(browser, displays);
  running = { browser, app, tests, origin, partitions, spellchecker, media, sharing };

  tests.expose('session', {
    get: () => ({ schemes: [...schemeHandlers.keys()] }),
    raise: (event: keyof SessionEvents, value: string) => session.raise(event, value),
  });
  tests.expose('spellchecker', {
    get: () => ({ ...spellchecker }),
    set: (state: Partial<Spellchecker>) => void Object.assign(spellchecker, state),
  });
  exposeApplicationMenu(tests);

  const target = browser.connection.browser;
  target.on('Target.targetCrashed', ({ targetId, status }) => pageOfTarget(targetId)?.crashed(status));
  closeStrayWindows(
    target,
    (targetId) => pageOfTarget(targetId) !== undefined,
    (openerId, url, byForeignFrame) => pageOfTarget(openerId)?.newWindowRefused(url, byForeignFrame),
  );
  media.denyAll();
  // Without the note, the next start takes longer.
  void target
    .send('Browser.getVersion')
    .then(({ product }) => noteVersion(browser.profileFolder, product))
    .catch(() => {});
  // Or the browser asks the user before a page may reach a service on this machine. Older ones neither ask nor know it.
  await target
    .send('Browser.setPermission', {
      origin: origin.origin,
      permission: { name: 'loopback-network' },
      setting: 'granted',
    })
    .catch(() => {});
}
