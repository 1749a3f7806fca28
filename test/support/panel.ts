import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { TestDesktop } from './desktop';
import type { Home } from './home';

const configuration = `<channel name="xfce4-panel" version="1.0">
  <property name="configver" type="int" value="2"/>
  <property name="panels" type="array">
    <value type="int" value="1"/>
    <property name="panel-1" type="empty">
      <property name="position" type="string" value="p=6;x=0;y=0"/>
      <property name="position-locked" type="bool" value="true"/>
      <property name="length" type="uint" value="100"/>
      <property name="size" type="uint" value="32"/>
      <property name="plugin-ids" type="array"><value type="int" value="1"/><value type="int" value="2"/></property>
    </property>
  </property>
  <property name="plugins" type="empty">
    <property name="plugin-1" type="string" value="systray"/>
    <property name="plugin-2" type="string" value="tasklist"/>
  </property>
</channel>`;

/** They mount folders in the user's home, which could then not be removed. */
const mounting = ['org.freedesktop.portal.Desktop', 'org.gtk.vfs.Daemon'];

/** Gives the user a session bus, for all that is started from now on. Like the panel, it ends with their home. */
export async function startSessionBus(home: Home): Promise<void> {
  const services = join(home.data, 'dbus-1/services');
  mkdirSync(services, { recursive: true });
  for (const name of mounting)
    writeFileSync(join(services, `${name}.service`), `[D-BUS Service]\nName=${name}\nExec=/bin/false`);
  const args = ['--session', '--print-address', `--address=unix:path=${home.temp}/bus`];
  const bus = spawn('dbus-daemon', args, { env: home.env, stdio: ['ignore', 'pipe', 'ignore'] });
  const [address] = await once(bus.stdout, 'data');
  home.env.DBUS_SESSION_BUS_ADDRESS = String(address).trim();
}

/** A real panel along the top of the screen, with the tray at its left end. */
export function startPanel(home: Home, desktop: TestDesktop): ChildProcess {
  const folder = join(home.config, 'xfce4/xfconf/xfce-perchannel-xml');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'xfce4-panel.xml'), configuration);
  const env = { ...home.env, DISPLAY: desktop.display, NO_AT_BRIDGE: '1' };
  return spawn('xfce4-panel', ['--disable-wm-check'], { env, stdio: 'ignore' });
}
