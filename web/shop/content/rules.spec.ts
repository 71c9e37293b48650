/*
 * Checks the plain functions behind the content pages with literal input: links, colours,
 * pictures, rich text, page queries and replies, the menu, buttons, attachments and offer dates.
 * No component is rendered and no server is asked, so a case depends only on its arguments and the
 * constants beside it. Most rules are tables for it.each, where a leading column named _ only
 * labels the case. Where toMatchObject is used, extra fields are ignored, but the length and order
 * of an array still have to match.
 */
import { describe, expect, it } from 'vitest';
import { colourOf } from './values/colours';
import { attach } from './contact/attachments';
import { ctaKind } from './cta/kind';
import { categoriesOf } from './frame/categories';
import { pageInLanguage } from './frame/page-in-language';
import { fileAddress, fileOf, otherWidths } from './values/image-address';
import { anchorOf, linkOf } from './values/links';
import { placeBlocks } from './pages/page-blocks';
import { pageOfReply, pageQuery } from './pages/page-query';
import { withOfferDate } from './values/offer-date';
import { hasText, renderRichText } from './values/rich-text';

describe('links of the content server', () => {
  // Rows without a target are routes or dropped links; the others lead outside, and the assertion
  // adds the rel that anchorOf sets with them. The script link is trimmed first and then matches
  // the scheme pattern whatever its case, so no href is left. With a line break inside the word
  // that pattern doesn't match, and the text ends up as a route behind "#/".
  it.each([
    ['app/photos', { href: '#/app/photos' }],
    ['#/app/photos?id=3', { href: '#/app/photos?id=3' }],
    ['WWW.example.org', { href: 'https://WWW.example.org', target: '_blank' }],
    ['//cdn.example.org/a', { href: 'https://cdn.example.org/a', target: '_blank' }],
    ['mailto:a@example.org', { href: 'mailto:a@example.org', target: '_blank' }],
    [' JavaScript:alert(1)', {}],
    ['java\nscript:alert(1)', { href: '#/java\nscript:alert(1)' }],
    ['data:text/html,x', {}],
    ['  ', {}],
  ])('%j', (link, anchor) =>
    expect(anchorOf(linkOf(link))).toEqual('target' in anchor ? { ...anchor, rel: 'noopener noreferrer' } : anchor),
  );
});

// The columns are the slug of the page, the route being shown and the path expected after the
// language. What follows the slug in the route has to survive, including the number and the query:
// "/danke/17?a=1" becomes "/merci/17?a=1". The home page adds nothing, so its address ends with
// the language.
it.each([
  ['the order that was thanked for', '/app/warenkorb', '/app/warenkorb/danke/17?a=1', '/app/warenkorb/merci/17?a=1'],
  ['a category', '/app/fotobuecher', '/app/fotobuecher/softcover', '/app/photo-books/softcover'],
  ['a page', '/app/fotobuecher', '/app/fotobuecher', '/app/photo-books'],
  ['home', '/dapp/home-login', '/', ''],
])('another language shows the same: %s', (_, page_slug, route, expected) => {
  // The only localization is marked "de" although French is asked for, and photo-books occurs
  // nowhere but here. The expected paths therefore show that its slug is used all the same.
  const localizations = [{ locale: 'de', page_slug: page_slug.replace('fotobuecher', 'photo-books') }];
  expect(pageInLanguage({ page_slug, locale: 'xx', localizations }, route, 'FR')).toBe(`/vkde/fr${expected}`);
});

// A suffix is cut off only after an underscore, so "1a2b3c_dark" gives its six digits with a "#"
// in front. Anything else after the digits, or no digits at all, gives null, which keeps further
// CSS out of a style.
it.each([
  ['#2b6cb0', '#2b6cb0'],
  ['1a2b3c_dark', '#1a2b3c'],
  ['red;background:url(x)', null],
  ['', null],
])('colour %j', (code, colour) => expect(colourOf({ hex_code: code })).toBe(colour));

describe('pictures', () => {
  const store = 'http://shop/resizer/';

  it('are asked for in the widths of the resizer, drawings and foreign pictures as they are', () => {
    const address = fileAddress('/cms-resource/a/b.jpg', store);
    // The result is one long srcset string with 23 widths, so only the entry for 640 is looked
    // for. The slash that ends the store must not be doubled before "fit-in".
    expect(otherWidths(address, store)).toContain(
      'http://shop/resizer/fit-in/640x0/filters:format(webp)/cms-resource/a/b.jpg 640w',
    );
    expect(otherWidths(fileAddress('/cms-resource/logo.svg', store), store)).toBe('');
    expect(otherWidths(fileAddress('https://example.org/x.jpg', store), store)).toBe('');
  });

  it.each([
    ['an address', '/x.png'],
    ['a file', { url: '/x.png' }],
    ['a wrapped file', { photo: { url: '/x.png' } }],
    ['a list of lists', [{ photo: [{ url: '/x.png' }] }]],
  ])('are found in %s', (_, media) => expect(fileOf(media)?.url).toBe('/x.png'));
});

describe('rich text', () => {
  const text = (value: string, marks = {}) => ({ type: 'text', text: value, ...marks });

  // The third column is the exact HTML. Bold comes before code in the list of marks, so strong is
  // wrapped first and code goes around it. An unknown node disappears together with its children,
  // and null entries are filtered out before rendering.
  it.each([
    [
      'marks from the inside out',
      [{ type: 'paragraph', children: [text('a', { bold: true, code: true })] }],
      '<p><code><strong>a</strong></code></p>',
    ],
    ['texts are never markup', [{ type: 'heading', level: 3, children: [text('<b>&')] }], '<h3>&lt;b&gt;&amp;</h3>'],
    ['unknown nodes stay out', [{ type: 'table', children: [text('a')] }, null], ''],
    [
      'attributes can not be left',
      [{ type: 'link', url: '" onclick="x', children: [text('a')] }],
      '<a href="&quot; onclick=&quot;x">a</a>',
    ],
  ])('%s', (_, nodes, html) => expect(renderRichText(nodes as never)).toBe(html));

  it('counts an empty paragraph as nothing', () => {
    expect(hasText([{ type: 'paragraph', children: [text(' ')] }])).toBe(false);
  });
});

// The slug gets a leading slash that stays as it is, while the inner ones become %2F. The query
// "?x=1" of the route is not part of the slug and must be gone.
it('asks for a page with its inner slashes encoded', () => {
  expect(pageQuery('http://cms/api/', 'app/cart/rate-us?x=1', 'de')).toBe(
    'http://cms/api/pages?filters[page_slug][$eq]=/app%2Fcart%2Frate-us&locale=de&device=desktop&populate=all',
  );
});

// Each reply sits in an array of its own, because it.each spreads a row into arguments. The last
// one has an entry that isn't an object, which must not be taken for a page.
it.each([[null], [{}], [{ data: [] }], [{ data: ['x'] }]])('reads no page from %j', (reply) =>
  expect(pageOfReply(reply, [])).toBeNull(),
);

it('places the blocks of a page by template and record', () => {
  // Block 1 shows its nested record 7, which also receives the design and height of the block. The
  // second has no id, so its key uses its position, counted from zero, and the null before record
  // 8 is skipped. Block 3 holds text nodes instead of a record and is its own record. Block 4 is
  // switched off for desktop, and the last entry is no object, so three blocks remain.
  const blocks = [
    { id: 1, design: 'Grid-2-v1', height: 'small', component_grid: { id: 7 } },
    { type: 'promo_list', dynamic_component: [null, { id: 8 }] },
    { id: 3, design: 'Strip-Wide', component_title_text: [{ type: 'paragraph' }] },
    { id: 4, design: 'Grid-2-v1', desktop: false },
    'not a block',
  ];
  expect(placeBlocks(blocks, 'desktop', 'p')).toMatchObject([
    { key: 'p-1', template: 'Grid-2-v1', record: { id: 7, design: 'Grid-2-v1', height: 'small' } },
    { key: 'p-at-1', template: 'promo_list', record: { id: 8 } },
    { key: 'p-3', template: 'Strip-Wide', record: { id: 3 } },
  ]);
});

it('reads a page of the older kind, whose records are entries', () => {
  // Older records keep their id in sys and their values in fields. The expected widget, { id: 'w'
  // }, shows both merged into one flat record.
  const entry = (id: string, fields: object) => ({ sys: { id }, fields });
  // The header comes from the entry with a selectDesign, not simply from the first. References
  // without fields, such as "gone" and the first widget, are dropped, and so is section 2, which
  // excludes VLK-DE.
  const fields = {
    page_slug: '/old',
    seoMetadata: entry('seo', { page_title: 'Old' }),
    topSection: [entry('x', {}), entry('top', { selectDesign: 'Header-2', widget: [{ sys: {} }, entry('w', {})] })],
    allInOnePageSections: [
      entry('1', { selectDesign: 'Block-L-1-v1' }),
      entry('2', { selectDesign: 'Block-L-3-v1', doNotDisplayOn: ['VLK-DE'] }),
      { sys: { id: 'gone' } },
    ],
  };
  const page = pageOfReply({ data: [entry('page', fields)] }, []);
  expect(page).toMatchObject({ seo_content: { page_title: 'Old' }, header_content: { design_type: 'Header-2' } });
  expect(page!.header_content!.widget).toEqual([{ id: 'w' }]);
  expect(placeBlocks(page!.page_content, 'desktop', '/old')).toMatchObject([
    { key: '/old-1', template: 'Block-L-1-v1' },
  ]);
});

it('joins the menu of the page with what the shop sells', () => {
  const sold = (code: string, isMenu = 'Yes') => ({ code, labelText: code, categoryUrl: `/app/${code}`, isMenu });
  const card = { ...sold('CARD'), dropDownItems: [{ data: [{ label: 'Folded', link: '/f' }] }] };
  const cup = { ...sold('CUP'), categoryUrl: 'cups' };
  // "OLD" is no menu item and "# later" starts with "#", so neither may be added to the menu of
  // the page.
  const menu = [sold('BOOK'), card, sold('OLD', 'No'), sold('# later'), cup] as never;
  const links = [
    { label: 'Small', link: '/s' },
    { label: '#hidden', link: '/h' },
  ];
  // The page's entries come first, in their order and with their own labels. BOOK is matched by
  // code and takes its link from the shop. Mugs has no code but the same address as CUP once
  // "cups" is read as "/app/cups", so CUP isn't added a second time. CARD is named nowhere and
  // follows at the end with its own columns.
  expect(
    categoriesOf(
      [
        { labelText: 'Prices', categoryUrl: '/app/prices' },
        { code: 'BOOK', labelText: 'Books', column_links: links },
        { label: 'Mugs', categoryUrl: '/app/cups' },
      ],
      menu,
    ),
  ).toMatchObject([
    { label: 'Prices', link: '/app/prices', columns: [] },
    { label: 'Books', link: '/app/BOOK', columns: [[links[0]]] },
    { label: 'Mugs', link: '/app/cups', columns: [] },
    { label: 'CARD', link: '/app/CARD', columns: [[{ label: 'Folded', link: '/f' }]] },
  ]);
});

// An action counts only with the data it needs: CREATE_NOW without a product gives null, as does
// PRODUCT_SELECTOR with a product but no category. The action may be a text or wrapped in an
// object, and the product code may be nested or flat.
it.each([
  [{ action: { action: 'ADD_TO_CART' }, variableInfo: 'GB' }, 'cart'],
  [{ action: 'ADD_TO_CART' }, null],
  [{ action: 'CREATE_NOW', product: { product_code: 'PB' } }, 'editor'],
  [{ action: 'CREATE_NOW', productCode: 'PB' }, 'editor'],
  [{ action: 'CREATE_NOW' }, null],
  [{ action: 'REFERRAL' }, 'referral'],
  [{ action: 'PRODUCT_SELECTOR', categoryCode: 'PHOTOBOOK' }, 'product'],
  [{ action: 'PRODUCT_SELECTOR', variableInfo: 'PHOTOBOOK', variableInfo2: 'PB' }, 'product'],
  [{ action: 'PRODUCT_SELECTOR', productCode: 'PB' }, null],
  [{ action: 'UPLOAD_PHOTOS' }, 'upload'],
  [{ link: '/app/x', text: 'Go' }, 'link'],
  [{ icon: { link: '/app/x' } }, 'icon'],
  [{ text: 'Nowhere' }, null],
])('a button with %j does: %s', (cta, kind) => expect(ctaKind(cta)).toBe(kind));

describe('attachments of a message', () => {
  // The objects have no type, so the kind of a file can only be told from its name.
  const file = (name: string, size = 1) => ({ name, size }) as File;
  const large = 4 * 1024 * 1024;

  // The number is how many files are attached afterwards. With too many, the whole new choice is
  // turned down: 2 attached and 2 chosen leave 2, not 3. With size or type, the files that fit
  // stay: of two with 4 MiB each, one is kept.
  it.each([
    ['four at once', [], [file('1.jpg'), file('2.jpg'), file('3.jpg'), file('4.jpg')], 0, 'too_many'],
    ['more than places', [file('1.jpg'), file('2.jpg')], [file('3.jpg'), file('4.jpg')], 2, 'too_many'],
    ['too large together', [], [file('1.jpg', large), file('2.jpg', large)], 1, 'too_large'],
    ['another type', [], [file('Scan.PDF'), file('photo.heic')], 1, 'wrong_type'],
  ])('%s', (_, attached, chosen, count, problem) => {
    const result = attach(attached, chosen);
    expect([result.files.length, result.problem]).toEqual([count, problem]);
  });
});

// Without a date the placeholder is still removed on a crm page, which leaves "until " with its
// space. Outside crm the text keeps its "%d", even if the route has a date.
it.each([
  ['#/crm/summer?getdate=311227', 'until 31.12.27'],
  ['#/crm/summer', 'until '],
  ['#/app/summer?getdate=311227', 'until %d'],
])('%s says "%s"', (route, text) => expect(withOfferDate('until %d', route)).toBe(text));
