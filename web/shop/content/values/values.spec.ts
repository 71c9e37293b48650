/*
 * Checks how single values from the content server become what the page uses: anchors, colours,
 * picture addresses, HTML and dated texts. The cases call the functions directly with literals,
 * often two in a row as the program would chain them, such as linkOf before anchorOf or
 * textOfDocument before renderRichText. They share only constants, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest';
import { colourOf } from './colours';
import { textOfDocument } from './document-text';
import { fileAddress, mediaFile, otherWidths } from './image-address';
import { anchorOf, linkOf } from './links';
import { withOfferDate } from './offer-date';
import { hasText, renderRichText } from './rich-text';

describe('links of the content server', () => {
  // The optional third value is the target the editor chose. A route keeps "_blank" but gets rel
  // "noopener" alone, since "noreferrer" would hide the referrer that the host checks. An outside
  // address opens in a new window even with "_self". The assertion tells the two apart by the "#"
  // at the start of the href.
  it.each([
    ['app/photos', { href: '#/app/photos' }],
    ['#/app/photos?id=3', { href: '#/app/photos?id=3' }],
    ['app/photos', { href: '#/app/photos', target: '_blank' }, '_blank'],
    ['www.example.org', { href: 'https://www.example.org', target: '_blank' }, '_self'],
    ['WWW.example.org', { href: 'https://WWW.example.org', target: '_blank' }],
    ['//cdn.example.org/a', { href: 'https://cdn.example.org/a', target: '_blank' }],
    ['mailto:a@example.org', { href: 'mailto:a@example.org', target: '_blank' }],
    [' JavaScript:alert(1)', {}],
    ['java\nscript:alert(1)', { href: '#/java\nscript:alert(1)' }],
    ['data:text/html,x', {}],
    ['  ', {}],
  ])('turns %j into a link', (link, anchor, target?: string) =>
    expect(anchorOf(linkOf(link), target)).toEqual(
      'target' in anchor
        ? { ...anchor, rel: anchor.href.startsWith('#') ? 'noopener' : 'noopener noreferrer' }
        : anchor,
    ),
  );
});

// The accepted lengths are 3, 4, 6 and 8 hex digits, followed by the end or an underscore.
// "red;background:url(x)" fails at its first letter.
it.each([
  ['#2b6cb0', '#2b6cb0'],
  ['1a2b3c_dark', '#1a2b3c'],
  ['red;background:url(x)', null],
  ['', null],
])('reads the colour %j', (code, colour) => expect(colourOf({ hex_code: code })).toBe(colour));

describe('pictures', () => {
  const store = 'http://shop/resizer/';

  it('are requested in the widths of the resizer, except for drawings and foreign pictures', () => {
    const address = fileAddress('/cms-resource/a/b.jpg', store);
    expect(otherWidths(address, store)).toContain(
      'http://shop/resizer/fit-in/640x0/filters:format(webp)/cms-resource/a/b.jpg 640w',
    );
    // A drawing is recognised by its ending alone. The foreign picture fails earlier, as its
    // address has no "/cms-resource/" to build the other widths from.
    expect(otherWidths(fileAddress('/cms-resource/logo.svg', store), store)).toBe('');
    expect(otherWidths(fileAddress('https://example.org/x.jpg', store), store)).toBe('');
  });

  // The last row needs both unwrapping steps: the first item of the outer list, then the first
  // file in its photo.
  it.each([
    ['an address', '/x.png'],
    ['a file', { url: '/x.png' }],
    ['a wrapped file', { photo: { url: '/x.png' } }],
    ['a list of lists', [{ photo: [{ url: '/x.png' }] }]],
  ])('are found in %s', (_, media) => expect(mediaFile(media)?.url).toBe('/x.png'));
});

describe('rich text', () => {
  const text = (value: string, marks = {}) => ({ type: 'text', text: value, ...marks });

  // Texts are escaped before line breaks become tags; the other way round, the br would be shown
  // as text. Marks are applied last, so strong encloses both lines.
  it.each([
    [
      'nests marks from the inside out',
      [{ type: 'paragraph', children: [text('a', { bold: true, code: true })] }],
      '<p><code><strong>a</strong></code></p>',
    ],
    [
      'keeps line breaks',
      [{ type: 'paragraph', children: [text('a\nb', { bold: true })] }],
      '<p><strong>a<br />b</strong></p>',
    ],
    [
      'never treats text as markup',
      [{ type: 'heading', level: 3, children: [text('<b>&')] }],
      '<h3>&lt;b&gt;&amp;</h3>',
    ],
    ['leaves out unknown nodes', [{ type: 'table', children: [text('a')] }, null], ''],
    [
      'escapes quotes in attributes',
      [{ type: 'link', url: '" onclick="x', children: [text('a')] }],
      '<a href="&quot; onclick=&quot;x">a</a>',
    ],
  ])('%s', (_, nodes, html) => expect(renderRichText(nodes as never)).toBe(html));

  it('keeps the pictures of older documents', () => {
    // There is no description, so the title becomes the alternative text. The address starts with
    // "//" and only gets "https:" in front, which makes the result independent of the configured
    // picture store.
    const target = { fields: { title: 'A book', file: { url: '//cdn.example.org/a.jpg' } } };
    const nodes = textOfDocument({ content: [{ nodeType: 'embedded-asset-block', data: { target } }] });
    expect(renderRichText(nodes)).toBe('<img src="https://cdn.example.org/a.jpg" alt="A book" />');
  });

  it('ignores an empty paragraph', () => {
    // The paragraph has a child, so counting nodes wouldn't do: hasText goes down to the text and
    // trims it.
    expect(hasText([{ type: 'paragraph', children: [text(' ')] }])).toBe(false);
  });
});

// The six digits are split into pairs and joined with dots, so 311227 gives 31.12.27. With no
// match there are no parts, and "%d" is replaced by nothing.
it.each([
  ['#/crm/summer?getdate=311227', 'until 31.12.27'],
  ['#/crm/summer', 'until '],
  ['#/app/summer?getdate=311227', 'until %d'],
])('fills in the date of the offer at %s: "%s"', (route, text) => expect(withOfferDate('until %d', route)).toBe(text));
