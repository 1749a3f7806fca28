import type { Connection } from './connection';
import type { ControlExtension } from './control-extension';

/** The running browser, as the other parts of the shell use it. Target discovery is on. */
export interface Browser {
  readonly connection: Connection;
  readonly control: ControlExtension;
  readonly profileFolder: string;
}
