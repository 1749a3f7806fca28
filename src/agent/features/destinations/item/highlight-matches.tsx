/*
 * Splits a text around the occurrences of a search text, ignoring case, and wraps each one in a
 * mark.
 */
import type { ReactNode } from 'react';
import * as styles from './item.styles';

export function highlightMatches(text: string, searchText: string): ReactNode {
  // An empty pattern would split the text between all its characters.
  if (!searchText) return text;
  // Escapes pattern signs, so 'c++' is searched literally. The group around it makes split keep
  // the hits: 'Billing' with 'bill' gives '', 'Bill', 'ing'.
  const literal = searchText.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  // Every second piece is an occurrence.
  return text.split(new RegExp(`(${literal})`, 'i')).map((piece, index) =>
    index % 2 === 0 ? (
      piece
    ) : (
      <mark key={index} className={styles.mark} data-qa="highlighted-text">
        {piece}
      </mark>
    ),
  );
}
