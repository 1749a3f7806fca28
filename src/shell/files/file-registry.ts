import * as v from 'valibot';
import { withFileLock } from './file-lock';
import { readOrSetAside, replaceFileSync } from './replace-file';

const keysSchema = v.record(v.string(), v.record(v.string(), v.string()));

type Values = Record<string, string>;

/** The name under which a record already holds this one, in whatever letter case. */
function spelling(record: object, name: string): string {
  return Object.keys(record).find((known) => known.toLowerCase() === name.toLowerCase()) ?? name;
}

/**
 * Stands in for the Windows registry where there is none: `{"HKCU\\Software\\Maker": {"Name": "value"}}`.
 * Other processes write to the file too, so every call reads it anew, and every change locks it.
 */
export class FileRegistry {
  constructor(private readonly file: string) {}

  read(key: string, name: string): string | undefined {
    const keys = this.load();
    const values = keys[spelling(keys, key)] ?? {};
    return values[spelling(values, name)];
  }

  listSubkeys(key: string): string[] {
    const depth = key.split('\\').length;
    const below = Object.keys(this.load()).filter((known) => known.toLowerCase().startsWith(`${key.toLowerCase()}\\`));
    return [...new Set(below.flatMap((known) => known.split('\\')[depth] ?? []))];
  }

  write(key: string, name: string, value: string): void {
    this.change(key, (values) => {
      values[spelling(values, name)] = value;
    });
  }

  remove(key: string, name: string): void {
    this.change(key, (values) => {
      delete values[spelling(values, name)];
    });
  }

  private load(): Record<string, Values> {
    return readOrSetAside(this.file, (text) => v.parse(keysSchema, JSON.parse(text))) ?? {};
  }

  private change(key: string, edit: (values: Values) => void): void {
    withFileLock(this.file, () => {
      const keys = this.load();
      const knownKey = spelling(keys, key);
      keys[knownKey] ??= {};
      edit(keys[knownKey]);
      replaceFileSync(this.file, JSON.stringify(keys, null, 2));
    });
  }
}
