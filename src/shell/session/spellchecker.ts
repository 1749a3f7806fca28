/** Recorded only: the browser tells nobody which word it has marked. A test supplies one. */
export class Spellchecker {
  readonly offered: readonly string[] =
    'cs da de de-DE en-AU en-CA en-GB en-US es es-ES es-MX fr fr-FR it it-IT nb nl pl pt-BR pt-PT sv'.split(' ');
  chosen: readonly string[] = ['en-US'];
  misspelledWord = '';
  dictionarySuggestions: string[] = [];
  replacement?: string;

  choose(languages: readonly string[]): void {
    const unknown = languages.find((language) => !this.offered.includes(language));
    if (unknown !== undefined) throw new Error(`The spellchecker doesn't offer the language "${unknown}"`);
    this.chosen = [...languages];
  }
}
