/*
 * Checks how the address of a page is carried over to another language, and how the menu entries
 * of a page are merged with the categories of the shop.
 */
import { expect, it } from 'vitest';
import { categoriesOf } from './categories';
import { pageInLanguage } from './page-in-language';

it.each([
  ['the page after an order', '/app/warenkorb', '/app/warenkorb/danke/17?a=1', '/app/warenkorb/merci/17?a=1'],
  ['a category', '/app/fotobuecher', '/app/fotobuecher/softcover', '/app/photo-books/softcover'],
  ['a page', '/app/fotobuecher', '/app/fotobuecher', '/app/photo-books'],
  ['home', '/dapp/home-login', '/', ''],
])('keeps the page when the language changes: %s', (_, page_slug, route, expected) => {
  // The replacement changes only the address of the category page. The translated cart is still
  // `/app/warenkorb`, which with the rest of the route would give `/app/warenkorb/danke/17`. The
  // first case therefore passes only if the program's own page, with `merci`, is looked up before
  // that.
  const localizations = [{ locale: 'de', page_slug: page_slug.replace('fotobuecher', 'photo-books') }];
  expect(pageInLanguage({ page_slug, locale: 'xx', localizations }, route, 'FR')).toBe(`/vkde/fr${expected}`);
});

// Entries of the page come first, in their order, followed by categories that none of them covers.
// `BOOK` takes its link from the shop, as the page gives only a code. `OLD` and the names that
// start with `#` must not appear.
it('combines the menu of the page with the categories of the shop', () => {
  const sold = (code: string, isMenu = 'Yes') => ({ code, labelText: code, categoryUrl: `/app/${code}`, isMenu });
  const card = { ...sold('CARD'), dropDownItems: [{ data: [{ label: 'Folded', link: '/f' }] }] };
  // This address lacks `/app/`, but it must still match the entry `Mugs`, or the cups would be
  // listed twice.
  const cup = { ...sold('CUP'), categoryUrl: 'cups' };
  const menu = [sold('BOOK'), card, sold('OLD', 'No'), sold('# later'), cup] as never;
  const links = [
    { label: 'Small', link: '/s' },
    { label: '#hidden', link: '/h' },
  ];
  // `toMatchObject` also compares the length of arrays, so a fifth category would fail here.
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
