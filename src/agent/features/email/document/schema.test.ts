/*
 * Checks the e-mail schema from both ends: what received HTML becomes when shown and stored, and
 * what typing, pasting and shortcuts write. `open` parses markup into a fresh editor, and its
 * helpers read either the live DOM or the output of `writeBody`. The two are often compared,
 * because an attribute can be missing from the one and present in the other. Several tests open
 * stored markup a second time, to show that nothing is lost or added on the way. Fixed caret
 * numbers are document positions, in which each opening or closing of a node and each letter
 * counts one.
 */
import { Editor, getSchema } from '@tiptap/core';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { emailBodyContent, parseBody, parseInsertion, writeBody } from './body-markup';
import './indent';
import { emailSchemaMembers } from './schema';

function open(html: string, editable = true) {
  // The editor builds a schema of its own, and node types of two schemas don't mix, so the
  // document is handed over as JSON.
  const content = parseBody(getSchema(emailSchemaMembers), html).toJSON();
  const editor = new Editor({ extensions: emailSchemaMembers, content, editable });
  onTestFinished(() => editor.destroy());
  const shown = editor.view.dom;
  return {
    editor,
    shown,
    stored: () => writeBody(editor.state.doc),
    texts: (selector: string) => Array.from(shown.querySelectorAll(selector), (element) => element.textContent),
    placeCaretIn(word: string) {
      // The caret goes behind the word's first letter, as "f|irst", and not in front of it. If
      // several text nodes hold the word, the last one wins.
      editor.state.doc.descendants((node, position) => {
        if (node.text?.includes(word)) editor.commands.setTextSelection(position + node.text.indexOf(word) + 1);
      });
    },
    press: (key: string, held = {}) => shown.dispatchEvent(new KeyboardEvent('keydown', { key, ...held })),
  };
}

describe('received markup', () => {
  test.each([
    ['<div onclick="run()">x</div>', 'onclick="run()"'],
    ['<div class="strell-button">x</div>', 'class="strell-button"'],
    ['<p class="strell-button">x</p>', 'class="strell-button"'],
    ['<b class="strell-button">x</b>', 'class="strell-button"'],
    ['<button formaction="javascript:run()">x</button>', 'formaction="javascript:run()"'],
    ['<input type="SUBMIT">', 'type="SUBMIT"'],
    ['<label for="sign-out">x</label>', 'for="sign-out"'],
    ['<div popover="manual">x</div>', 'popover="manual"'],
    ['<img name="querySelector">', 'name="querySelector"'],
    ['<span data-qa="send">x</span>', 'data-qa="send"'],
    ['<a href=" JavaScript:run()">x</a>', 'href=" JavaScript:run()"'],
    ['<a href="../login">x</a>', 'href="../login"'],
    ['<img src="https:logo.png">', 'src="https:logo.png"'],
    ['<img srcset="https://a.example/a.png 1x,/b.png 2x">', 'srcset="https://a.example/a.png 1x,/b.png 2x"'],
    ['<img srcset="https://a.example/a.png ,/b.png 2x">', 'srcset="https://a.example/a.png ,/b.png 2x"'],
    ['<img src="\u2003https://a/../../b.png">', 'src="\u2003https://a/../../b.png"'],
    ['<table background="/a.png"><tr><td>x</table>', 'background="/a.png"'],
    ['<svg><rect fill="url(/a.svg#b)"/></svg>', 'fill="url(/a.svg#b)"'],
  ])('in %s the attribute is inert when shown, and back when stored', (html, attribute) => {
    const { shown, stored } = open(html);
    expect(shown.querySelector(`[${attribute}]`)).toBeNull();
    // The blank in front makes sure that the name begins there and isn't the tail of a longer one.
    expect(stored()).toContain(` ${attribute}`);
  });

  // An input named `nodeName` hides the form's own property of that name, so code that asks the
  // form for it gets the input instead. The text of styles and scripts has to go with them, or
  // more than "kept" would be left.
  test.each([
    ['<form name="a"><input name="nodeName">kept</form>', 'form'],
    ['<dialog open>kept</dialog>', 'dialog'],
    ['<app-root>kept</app-root>', 'app-root'],
    ['<style>p { color: red }</style><script>run()</script>kept', 'style, script'],
    ['<iframe src="https://a.example"></iframe><base href="https://a.example">kept', 'iframe, base'],
    [
      '<svg><script>run()</script><a href="https://a.example"><set to="x"/><text>kept</text></a></svg>',
      'script, a, set',
    ],
  ])('of %s only the text stays', (html, selector) => {
    const { shown } = open(html);
    expect(shown.querySelector(selector)).toBeNull();
    expect(shown.textContent).toBe('kept');
  });

  test('a style keeps all but what would load from the application', () => {
    const { shown } = open(`<div style="color: red; background-image: url(/a.png)">a</div>
      <p style="background-image: url(https://a.example/a.png)">b</p>`);
    expect(shown.querySelector('div')?.style.cssText).toBe('color: red;');
    // The div's text is wrapped in a paragraph as well, so a plain `p` would find that one first.
    expect(shown.querySelector(':scope > p')?.getAttribute('style')).toContain('https://a.example/a.png');
  });

  // Cutting `padding-left:;` out of the first style would join "ur" and "l(/a.png)" into an
  // address. In the second the absolute address is inside a CSS comment, and the relative one
  // behind it is what counts.
  test.each([
    '<p data-indent="1" data-type="paragraph" style="background: urpadding-left:;l(/a.png)">',
    '<div style="/* url(https://a.example */ background-image: url(/a.png)">',
  ])('no address hides in %s', (html) => {
    const { shown } = open(html);
    expect(shown.innerHTML).not.toContain('a.png');
  });

  test('what is pasted can’t name nodes of its own', () => {
    const { editor, shown, stored } = open('<p></p>');
    // ProseMirror reads `data-pm-slice` as two open depths and a list of node names and attributes
    // to wrap around the slice. Such wrappers don't pass the parse rules, so they could bring in a
    // `dialog` that parsing would refuse.
    const around = JSON.stringify(['heading', {}, 'CustomBlockInlineNode', { tagName: 'dialog', attrs: { open: '' } }]);
    editor.view.pasteHTML(`<b data-pm-slice='0 0 ${around}'>a</b>`, new Event('paste') as ClipboardEvent);
    expect([shown.querySelector('dialog'), shown.textContent]).toEqual([null, 'a']);
    expect(stored()).not.toContain('dialog');
  });

  test('a newsletter keeps its columns, its buttons and its sentences', () => {
    const { shown, texts } = open(`<table cellpadding="8"><tr>
      <td bgcolor="#eeeeee">One <font color="red">whole</font> <code>sentence</code><o:p></o:p>.</td>
      <td><a href="https://a.example" style="color: white">Buy <b>now</b></a><img src="cid:logo" width="20"></td>
      </tr></table><ul><li><div>Item</div></li></ul><h2>Title</h2><pre>a  b\nc</pre>`);
    // Inline elements must not split the line: text, `font`, `code` and the full stop of a cell
    // share one paragraph.
    expect(texts('table[cellpadding] td > p')).toEqual(['One whole sentence.', 'Buy now']);
    expect(texts('td[bgcolor] font[color], a[href][style*=white], li > div, h2')).toEqual([
      'whole',
      'Buy now',
      'Item',
      'Title',
    ]);
    expect(shown.querySelector('img[src][width]')).not.toBeNull();
    expect(shown.querySelector('pre p')?.innerHTML).toBe('a  b<br>c');
  });

  test('quotes keep their levels, also through being stored and opened again', () => {
    const first = open(
      '<blockquote><p>outer</p><blockquote><p>inner</p></blockquote></blockquote><a href="tel:1">a</a>',
    );
    const again = open(first.stored());
    expect(again.texts('blockquote blockquote')).toEqual(['inner']);
    expect(again.texts('blockquote > p')).toEqual(['outer', 'inner']);
    // Storing has to settle: opening the stored markup and writing it once more gives the same
    // string, so an e-mail doesn't change each time it is opened.
    expect(open(again.stored()).stored()).toBe(again.stored());
  });

  test('a plain text keeps its lines, its blanks and its angle brackets', () => {
    const { texts } = open(emailBodyContent({ textBody: 'Hi,\r\n\r\n  write to <maya@a.example>' }));
    // A `\r\n` ends one line, not two, the empty line stays as an empty paragraph, and the address
    // in angle brackets is text rather than a tag.
    expect(texts('p')).toEqual(['Hi,', '', '  write to <maya@a.example>']);
  });

  test.each([
    ['https://a.example/', false, 1],
    ['https://a.example/', true, 0],
    ['/settings', false, 0],
  ])(
    'a click on a link to %s (editable: %s) opens %i windows and never leads the page away',
    (href, editable, count) => {
      // Replaced so that no window is opened; the calls it collects are the result of the test.
      const opened = vi.spyOn(window, 'open').mockReturnValue(null);
      onTestFinished(() => opened.mockRestore());
      const click = new MouseEvent('click', { bubbles: true, cancelable: true });
      open(`<a href="${href}">link</a>`, editable).shown.querySelector('a')?.dispatchEvent(click);
      // The click is cancelled in each case, even where no window opens, since following the link
      // would replace the application's page.
      expect(click.defaultPrevented).toBe(true);
      expect(opened.mock.calls).toEqual(Array(count).fill([href, '_blank', 'noopener,noreferrer']));
    },
  );
});

describe('writing', () => {
  test('the indent of a paragraph stops at both ends, also after it was stored', () => {
    const first = open('<p>text</p>');
    // Ten steps are more than there are levels, so the level stops at 8, shown as 8 × 2 = 16em.
    for (let times = 0; times < 10; times++) first.editor.commands.indent();
    // The padding depends on the node's `type` as well as on its level, so both must come back
    // from the stored attributes.
    const { editor, shown } = open(first.stored());
    expect(shown.querySelector('p')?.style.paddingLeft).toBe('16em');
    for (let times = 0; times < 10; times++) editor.commands.outdent();
    expect(shown.querySelector('p')?.style.paddingLeft).toBe('0em');
  });

  test.each([
    ['ol', 'ol[type="1"] ol[type="a"]'],
    ['ul', 'ul[style*=disc] ul[style*=circle]'],
  ])('in %s any item but the first nests, under the next marker, and comes back', (tag, nested) => {
    const { editor, texts, placeCaretIn } = open(`<${tag}><li>first</li><li>second</li></${tag}>`);
    // "first" has no item before it to nest under and stays. "second" sinks below it, and as the
    // caret is still there, the later `outdent` lifts it again.
    for (const word of ['first', 'second']) {
      placeCaretIn(word);
      editor.commands.indent();
    }
    expect(texts(nested)).toEqual(['second']);
    editor.commands.outdent();
    expect(texts(`:scope > ${tag} > li`)).toEqual(['first', 'second']);
  });

  test('the shortcuts make lists, and only a start other than 1 is written', () => {
    // The rule keeps the new list apart from the one below, so each has a tag of its own to
    // compare.
    const { press, stored } = open('<p>text</p><hr><ol start="3"><li>third</li></ol>');
    press('N', { ctrlKey: true, shiftKey: true });
    expect(stored().match(/<ol[^>]*>/g)).toEqual(['<ol type="1">', '<ol type="1" start="3">']);
    press('B', { ctrlKey: true, shiftKey: true });
    // The second shortcut turns the numbered list into a bulleted one in place; a list nested in
    // the old one would still begin with `<ol`.
    expect(stored()).toMatch(/^<ul/);
  });

  test.each([
    ['Sales &amp; Service', 'Sales & Service'],
    ['<form><input name="nodeName"></form><p>a</p>\n  <ul><li>b</li></ul>', 'ab'],
  ])('the template %j is inserted as it reads', (template, text) => {
    const { editor, shown } = open('<p></p>');
    editor.commands.insertContent(parseInsertion(editor.schema, template));
    expect(shown.textContent).toBe(text);
  });

  test.each([
    ['Thank you ', 'Thank you&nbsp;', 'Thank you for'],
    ['  12  seats ', '&nbsp;&nbsp;12 &nbsp;seats&nbsp;', '&nbsp;&nbsp;12 &nbsp;seats for'],
    ['10\u00a0000 ', '10&nbsp;000&nbsp;', '10&nbsp;000 for'],
  ])('no reader drops the blanks of %j, also if “for” is added later', (typed, html, later) => {
    const { editor, stored } = open('<p></p>');
    editor.commands.insertContent({ type: 'text', text: typed });
    expect(stored()).toContain(`>${html}</p>`);
    const again = open(stored());
    // Text in the first paragraph starts at position 1, so its length plus 1 is its end: 11 for
    // the ten characters of "Thank you ".
    again.editor
      .chain()
      .setTextSelection(typed.length + 1)
      .insertContent({ type: 'text', text: 'for' })
      .run();
    // The blank at the end is now between two words and is written as an ordinary one, so the
    // `&nbsp;` read back from storage must not stay hard.
    expect(again.stored()).toContain(`>${later}</p>`);
  });

  test('what is pasted as text keeps its lines, its columns and its asterisks', () => {
    const { editor, texts, stored } = open('<p></p>');
    editor.view.pasteText('Set __init__ to *1*.\n\nItem\tSeats', new Event('paste') as ClipboardEvent);
    expect(texts('p')).toEqual(['Set __init__ to *1*.', '', 'Item    Seats']);
    // The tab became four blanks. The first is written as a blank and the other three as `&nbsp;`,
    // so that they don't merge.
    expect(stored()).toContain('>Item &nbsp;&nbsp;&nbsp;Seats</p>');
  });

  test('what is cut and pasted takes its blanks along', () => {
    const { editor, shown } = open('<p>a very &nbsp;good day</p>');
    const { view } = editor;
    editor.commands.setTextSelection({ from: 2, to: 13 });
    const { dom } = view.serializeForClipboard(editor.state.selection.content());
    editor.chain().deleteSelection().setTextSelection(6).run();
    view.pasteHTML(dom.innerHTML, new Event('paste') as ClipboardEvent);
    expect(shown.textContent).toBe('a day very \u00a0good');
  });

  test.each([
    ['<table><col><tr><td>500 W</td></tr></table>', 'Ship 500 Wnow'],
    ['<meta charset="utf-8">12 <b>new </b>', 'Ship 12 new now'],
    ['\n<!--StartFragment--><span>12 </span><!--EndFragment-->\n</body>', 'Ship 12 now'],
    ['<style>b { color: red }</style>\n12\n', 'Ship 12now'],
  ])('%j is pasted into the sentence with its own blanks only', (html, sentence) => {
    const { editor, texts } = open('<p>Ship now</p>');
    // Position 6 is behind the blank of "Ship " and right before "now", so a missing or an added
    // blank shows at once. A blank within the copied text counts, while a line break that merely
    // lays out the markup doesn't.
    editor.commands.setTextSelection(6);
    editor.view.pasteHTML(html, new Event('paste') as ClipboardEvent);
    expect(texts('p')).toEqual([sentence]);
  });

  test('a table from the customer’s e-mail reaches the customer whole, above a line to write on', () => {
    const letter = open(
      `<div><table border="1"><tr><td>Item<td>Seats</tr><tr><td>Phone<td>12</tr></table></div>`,
    ).editor;
    // Marks the letter from end to end, so that the copied slice holds the table itself and not
    // just its rows.
    letter.commands.setTextSelection({ from: 0, to: letter.state.doc.content.size });
    const { dom } = letter.view.serializeForClipboard(letter.state.selection.content());

    const { editor, stored } = open('<p>You wrote:</p>');
    editor.commands.setTextSelection(11);
    editor.view.pasteHTML(dom.innerHTML, new Event('paste') as ClipboardEvent);
    // Pasting adds an empty paragraph below the table and leaves the slice open there. The caret
    // ends up in it, so the answer doesn't land in the last cell.
    editor.view.dispatch(editor.state.tr.insertText('Yes.'));
    const received = document.createElement('div');
    // Read by the HTML parser instead of the editor, because rows without their table look right
    // in the editor and fall apart here.
    received.innerHTML = stored();
    const read = (selector: string) => Array.from(received.querySelectorAll(selector), (part) => part.textContent);
    expect(read(':scope > *')).toEqual(['You wrote:', 'ItemSeatsPhone12', 'Yes.']);
    expect(read('table[border] tr > td')).toEqual(['Item', 'Seats', 'Phone', '12']);
  });

  test('a table that is pasted into a cell leaves the cells around it where they are', () => {
    const { editor, texts } = open('<table><tr><td>a</td><td>b</td></tr></table>');
    editor.commands.setTextSelection(5);
    editor.view.pasteHTML('<table><tr><td>1</td><td>2</td></tr></table>', new Event('paste') as ClipboardEvent);
    // The child selectors leave out the cells of the inner table. The first outer cell reads "12a"
    // because the pasted table stands before its own text.
    expect(texts(':scope > table > tbody > tr > td')).toEqual(['12a', 'b']);
  });

  test.each([
    ['Delete', 3, 'above the table'],
    ['Backspace', 9, 'in the first cell'],
    ['Delete', 10, 'in the first cell'],
    ['Backspace', 14, 'in the last cell'],
    ['Backspace', 21, 'below the table'],
  ])('%s at the edge of the line takes no table apart (at %i, %s)', (key, caret) => {
    // Position 3 is behind "ab", 9 and 10 are around "c", 14 is before "d" and 21 before "e". At
    // each of them the key would join the line with one outside its cell or across the table's
    // edge.
    const { editor, press, stored } = open('<p>ab</p><table><tr><td>c</td><td>d</td></tr></table><p>e</p>');
    const before = stored();
    editor.commands.setTextSelection(caret);
    press(key);
    expect(stored()).toBe(before);
  });

  test.each([
    ['a list in the first cell', '<table><tr><td><ul><li>word</li></ul></td></tr></table>', 'td > p'],
    ['a list below a table', '<table><tr><td>a</td></tr></table><ul><li>word</li></ul>', 'table + p'],
    ['a rule', '<p>a</p><hr><p>word</p>', 'p + p'],
  ])('Backspace takes back %s, and no text', (_case, html, place) => {
    const { editor, texts, placeCaretIn, press } = open(html);
    placeCaretIn('word');
    // The helper leaves the caret behind the first letter; one step back is the start of the line,
    // where Backspace acts on what encloses or precedes it.
    editor.commands.setTextSelection(editor.state.selection.head - 1);
    press('Backspace');
    expect(texts(place)).toEqual(['word']);
  });

  test('the arrow leads out of a table that ends the e-mail', () => {
    const { editor, press, texts } = open('<p>a</p><table><tr><td>b</td><td><span>c</span></td></tr></table>');
    // There is no layout here.
    vi.spyOn(editor.view, 'endOfTextblock').mockReturnValue(true);
    // Six closings end the document: span, paragraph, cell, row, body and table. Six back from the
    // end is therefore right behind "c", still inside the span.
    editor.commands.setTextSelection(editor.state.doc.content.size - 6);
    press('ArrowDown');
    press('ArrowDown');
    editor.commands.insertContent('d');
    expect(texts(':scope > *')).toEqual(['a', 'bc', 'd']);
  });

  test.each(['Set __init__ and _user_id_ to *1*', '- 20 EUR credit', '+ 49 30 901820', '24. December', '# 4821'])(
    '%s stays as it is typed',
    (line) => {
      const { editor, shown } = open('<p></p>');
      // Letter by letter, because input rules look at the text before the caret each time a letter
      // arrives; a whole line at once wouldn't give "- " or "# " the moment to become a list or a
      // heading.
      for (const letter of line) {
        const { from, to } = editor.state.selection;
        const insert = () => editor.state.tr.insertText(letter, from, to);
        // Where no handler takes the letter, the plain insertion is dispatched, as the view would
        // do itself.
        if (!editor.view.someProp('handleTextInput', (take) => take(editor.view, from, to, letter, insert)))
          editor.view.dispatch(insert());
      }
      expect(shown.querySelector(':scope > p')?.textContent).toBe(line);
    },
  );

  test('Enter breaks the line also inside a signature’s own elements', () => {
    const { press, placeCaretIn, texts } = open('<p><font color="red"><span>Regards</span></font></p>');
    placeCaretIn('gards');
    press('Enter');
    // The caret stands behind the "g", and both halves keep the `font` and the `span` around them,
    // so the new line looks like the old one.
    expect(texts('p > font > span')).toEqual(['Reg', 'ards']);
  });
});
