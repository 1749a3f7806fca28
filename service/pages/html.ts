export interface Html {
  readonly markup: string;
}

type Content = Html | Html[] | string | number | false | undefined;

/** For HTML and XML, in an attribute too. */
export const escapeMarkup = (text: string) => text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

function markupOf(content: Content): string {
  if (content === false || content === undefined) return '';
  if (Array.isArray(content)) return content.map(markupOf).join('');
  if (typeof content === 'object') return content.markup;
  return escapeMarkup(String(content));
}

/** A template in which every text is escaped. */
export function html(parts: TemplateStringsArray, ...contents: Content[]): Html {
  return { markup: parts.map((part, index) => part + markupOf(contents[index])).join('') };
}
