/*
 * Writes the given keys as JSON into a new home's user-data folder; `mkdirSync` without
 * `recursive` needs `home.config` to exist already.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Home } from './home';

/** A user whose registry holds these keys. */
export function homeWithRegistry(content: Record<string, Record<string, string>>): Home {
  const home = new Home();
  const userData = join(home.config, 'Orvane Kessa');
  mkdirSync(userData);
  writeFileSync(join(userData, 'registry.json'), JSON.stringify(content));
  return home;
}
