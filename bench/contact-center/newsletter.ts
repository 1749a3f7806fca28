/**
 * Builds the markup of a newsletter of at least a given size, for measurements that need a heavy
 * e-mail. Numbered offers are set in pairs, the pairs become rows of a sheet, and the sheet is
 * centred in a full-width table. The same size gives the same markup each time.
 */
const picture = `data:image/svg+xml;base64,${btoa('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 2"><path d="M0 0h4v2H0z" fill="#cfe3da"/><path d="M0 2l1.5-1.5 1 1 .5-.5 1 1z" fill="#1f7a5c"/></svg>')}`;
const font = 'font-family: Arial, sans-serif; font-size: 14px; line-height: 20px; color: #333333';

/**
 * Attributes and rows go in as they are, without escaping, so they must already be valid markup.
 */
const table = (attributes: string, rows: string) =>
  `<table role="presentation" cellpadding="0" cellspacing="0" border="0" ${attributes}><tbody>${rows}</tbody></table>`;

const offer = (number: number) =>
  table(
    'width="280" class="column"',
    `<tr><td><a href="https://ridgeway.example/${number}"><img src="${picture}" width="280" height="140" alt="" style="display: block; border: 0"></a></td></tr>
    <tr><td style="padding: 12px 0; ${font}"><h2 style="margin: 0 0 6px; font-size: 18px">Offer ${number}</h2>
      <span style="color: #555555">Boots, tents and <b>everything else</b> for the first snow, <font color="#b3261e">a fifth cheaper</font> until Sunday.</span></td></tr>
    <tr><td>${table('', `<tr><td bgcolor="#1f7a5c" style="padding: 8px 16px; border-radius: 4px"><a href="https://ridgeway.example/${number}" style="${font}; color: #ffffff; text-decoration: none"><span>Shop now</span></a></td></tr>`)}</td></tr>`,
  );

/**
 * Offers are numbered from 1 across the pairs: index 3 holds offers 7 and 8.
 */
const pair = (index: number) =>
  `<tr><td style="padding: 10px">${table('width="100%"', `<tr><td valign="top">${offer(2 * index + 1)}</td><td width="20">&nbsp;</td><td valign="top">${offer(2 * index + 2)}</td></tr>`)}</td></tr>`;

/** Two columns in tables five deep, as mailing tools write them. */
export function newsletter(bytes: number): string {
  // The first pair has the shortest numbers, so dividing by its length and rounding up never falls
  // short. If it took 3,000 characters, 200,000 would give 67 rows. The markup is plain ASCII, so
  // characters equal bytes.
  const rows = Array.from({ length: Math.ceil(bytes / pair(0).length) }, (_, index) => pair(index));
  const sheet = table('width="600" bgcolor="#ffffff"', rows.join(''));
  return table('width="100%" bgcolor="#f1f3f7"', `<tr><td align="center" style="padding: 20px">${sheet}</td></tr>`);
}
