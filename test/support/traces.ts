import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import type { Home } from './home';

/** Which of the user's files hold which of the texts: logs, settings, the browser's profile, temporary files. */
export function tracesIn(home: Home, texts: string[]): string[] {
  return readdirSync(home.path, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .flatMap(({ parentPath, name }) => {
      const bytes = readFileSync(join(parentPath, name));
      const isThere = (text: string) => bytes.includes(text) || bytes.includes(text, 0, 'utf16le');
      return texts.filter(isThere).map((text) => `${relative(home.path, join(parentPath, name))}: ${text}`);
    });
}
