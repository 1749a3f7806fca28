/**
 * Where registry values are kept. A key is written with its hive, as "HKCU\Software\Orvane"; the value named "" is
 * its default value. Letter case doesn't count. Every call blocks, and throws when it fails.
 */
export interface Registry {
  /** Nothing when the key or the value is missing. */
  read(key: string, name: string): string | undefined;
  listSubkeys(key: string): string[];
  /** Creates the key and its parents where they are missing. */
  write(key: string, name: string, value: string): void;
  remove(key: string, name: string): void;
}
