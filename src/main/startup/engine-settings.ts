import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { app, session } from '#shell';

export function setEngineSwitches(): void {
  if (app.platform === 'win32') {
    // With the first, a call raises a firewall alert; with the second, the main window stops painting beside the popup.
    app.addSwitch('disable-features', 'WebRtcHideLocalIpsWithMdns,CalculateNativeWinOcclusion');
  }
  app.addSwitch('autoplay-policy', 'no-user-gesture-required');
  app.addSwitch('explicitly-allowed-ports', '5061');
  // Headsets.
  session.allowDevices(['hid']);

  const isDiagnosing = app.commandLine.includes('--diag');
  if (isDiagnosing) {
    app.addSwitch('enable-logging');
    app.addSwitch('v', '1');
  }
  // By default the file lies in the profile, where neither the user nor an export of the logs finds it.
  if (isDiagnosing || app.commandLine.includes('--enable-logging')) {
    const time = new Date().toISOString().replaceAll(':', '-');
    mkdirSync(app.folder('logs'), { recursive: true });
    app.addSwitch('log-file', join(app.folder('logs'), `advanced-log-${time}.txt`));
    // These parts of the browser write each address in full. Those of the contact center hold its session id.
    app.addSwitch('vmodule', 'network_delegate=0,data_protection_navigation_observer=0');
  }
}

export function adjustUserAgent(): void {
  session.userAgent += ` kessa-client/${app.version}`;
}
