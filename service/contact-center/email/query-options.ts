/*
 * Turns an OData query string into the few options that the e-mail queries know. The parser's
 * tokens are walked once, and each fills one field of the result. A query that does not parse is
 * refused with 400, and a parsed option of another kind with 501, so nothing a client asks for is
 * silently ignored.
 */
import { defaultParser } from '@odata/parser';
import { Refusal } from '../../http/refusal';

interface Token {
  type: string;
  raw: string;
  value: { items?: Token[]; options?: Token[]; path?: Token; expr?: Token; direction?: number; raw?: string };
}

export interface QueryOptions {
  count: boolean;
  top?: number;
  /** Paths, like `incomingEmail/lastQueue`. */
  expand: string[];
  orderBy?: { property?: string; direction: number };
}

/**
 * Parents come before what is nested in them: `incomingEmail($expand=lastQueue)` gives
 * `incomingEmail` and `incomingEmail/lastQueue`.
 */
function expandedIn({ value }: Token): string[] {
  return (value.items ?? []).flatMap(({ value: { path, options = [] } }) => [
    `${path?.raw}`,
    ...options.flatMap(expandedIn).map((below) => `${path?.raw}/${below}`),
  ]);
}

function tokensIn(query: string): Token[] {
  try {
    return query ? ((defaultParser.query(query) as unknown as Token).value.options ?? []) : [];
  } catch {
    throw new Refusal(400, 'That is no OData query.');
  }
}

export function parseQueryOptions(query: string): QueryOptions {
  const options: QueryOptions = { count: false, expand: [] };
  for (const token of tokensIn(query)) {
    const { type, value, raw } = token;
    // Just the first sort key is kept; without a direction it counts as 1.
    const first = value.items?.[0]?.value;
    if (type === 'InlineCount') options.count = value.raw === 'true';
    else if (type === 'Top') options.top = Number(value.raw);
    else if (type === 'Expand') options.expand = expandedIn(token);
    else if (type === 'OrderBy') options.orderBy = { property: first?.expr?.raw, direction: first?.direction ?? 1 };
    else throw new Refusal(501, `${raw} is not supported.`);
  }
  return options;
}
