/*
 * Checks the way from an address to placed blocks: the query sent to the content server, the page
 * read from its reply, and the blocks that remain for display. The last case runs a reply of the
 * older format through both steps, since its result must suit placeBlocks like any other page.
 */
import { expect, it } from 'vitest';
import { placeBlocks } from './page-blocks';
import { pageOfReply, pageQuery } from './page-query';

it('requests a page with its inner slashes encoded', () => {
  expect(pageQuery('http://cms/api/', 'app/cart/rate-us?x=1', 'de')).toBe(
    'http://cms/api/pages?filters[page_slug][$eq]=/app%2Fcart%2Frate-us&locale=de&device=desktop&populate=all',
  );
});

it.each([[null], [{}], [{ data: [] }], [{ data: ['x'] }]])('finds no page in %j', (reply) =>
  expect(pageOfReply(reply, [])).toBeNull(),
);

// The record's own id wins over the block's, so the first has id 7 but key "p-1". Without a block
// id, the position makes the key: "p-at-1". A title text is no record, so the third block serves
// as its own.
it('gives each block of a page its template and record', () => {
  const blocks = [
    { id: 1, design: 'Grid-2-v1', height: 'small', component_grid: { id: 7 } },
    { type: 'promo_list', dynamic_component: [null, { id: 8 }] },
    { id: 3, design: 'Strip-Wide', component_title_text: [{ type: 'paragraph' }] },
    { id: 4, design: 'Grid-2-v1', desktop: false },
    'not a block',
  ];
  // For arrays, toMatchObject also compares the length, so this fails if the hidden fourth block
  // or the string gets through.
  expect(placeBlocks(blocks, 'desktop', 'p')).toMatchObject([
    { key: 'p-1', template: 'Grid-2-v1', record: { id: 7, design: 'Grid-2-v1', height: 'small' } },
    { key: 'p-at-1', template: 'promo_list', record: { id: 8 } },
    { key: 'p-3', template: 'Strip-Wide', record: { id: 3 } },
  ]);
});

it('reads a page of the older format', () => {
  const entry = (id: string, fields: object) => ({ sys: { id }, fields });
  const fields = {
    page_slug: '/old',
    seoMetadata: entry('seo', { page_title: 'Old' }),
    topSection: [entry('x', {}), entry('top', { selectDesign: 'Header-2', widget: [{ sys: {} }, entry('w', {})] })],
    allInOnePageSections: [
      entry('1', { selectDesign: 'Block-L-1-v1' }),
      entry('3', { heroBannerDesignVersion: 'Hero-Cover-L-1-v1' }),
      entry('2', { selectDesign: 'Block-L-3-v1', doNotDisplayOn: ['VLK-DE'] }),
      { sys: { id: 'gone' } },
    ],
  };
  const page = pageOfReply({ data: [entry('page', fields)] }, []);
  expect(page).toMatchObject({ seo_content: { page_title: 'Old' }, header_content: { design_type: 'Header-2' } });
  expect(page!.header_content!.widget).toEqual([{ id: 'w' }]);
  expect(placeBlocks(page!.page_content, 'desktop', '/old')).toMatchObject([
    { key: '/old-1', template: 'Block-L-1-v1' },
    { key: '/old-3', template: 'Hero-Cover-L-1-v1' },
  ]);
});
