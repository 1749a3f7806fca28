/*
 * Reads translation files and lays the changed texts over them. Changes live in memory as a list
 * in the order they were made, and the files themselves are never written. `read` parses the file
 * on each call and replays the matching changes, so the latest change to a key wins.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type FileLanguage, kitCodes } from '#shared/languages/file-languages';
import { Refusal } from '../http/refusal';

export const projects = ['host', 'strell'] as const;
export type Project = (typeof projects)[number];

export function remoteName(project: Project, language: FileLanguage): string {
  return `${project === 'strell' ? kitCodes[language] : language}.json`;
}

interface Texts {
  [key: string]: Texts | string;
}

/**
 * Copies the groups along the key's path and leaves `texts` untouched. Setting `A.B` to `z` in `{
 * A: { B: 'x', C: 'y' } }` gives `{ A: { B: 'z', C: 'y' } }`. A missing group is created, and a
 * plain text in the way is replaced by one.
 */
function withText(texts: Texts, [name = '', ...below]: string[], text: string): Texts {
  const group = texts[name];
  return { ...texts, [name]: below.length ? withText(typeof group === 'object' ? group : {}, below, text) : text };
}

/** The translation files delivered with the application, and the texts that the controls changed in them. */
export class Translations {
  private readonly changes: { project: Project; language: FileLanguage; key: string; text: string }[] = [];

  change(project: Project, language: FileLanguage, key: string, text: string): void {
    this.changes.push({ project, language, key, text });
  }

  async read(project: Project, language: FileLanguage): Promise<Texts> {
    const file = join(import.meta.dirname, 'translations', project, `${language}.json`);
    const delivered = await readFile(file, 'utf8').catch((error) => {
      throw error.code === 'ENOENT' ? new Refusal(404, `No ${language} file was delivered for ${project}.`) : error;
    });
    return this.changes
      .filter((change) => change.project === project && change.language === language)
      .reduce<Texts>((texts, { key, text }) => withText(texts, key.split('.'), text), JSON.parse(delivered));
  }
}
