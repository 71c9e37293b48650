/*
 * Checks which editors are offered for a product and a saved project, and the address at which
 * each one opens. The cases pass the window width explicitly, because the rules change below 1023
 * and again below 700 pixels. Expected lists are compared in order, so they also pin the order in
 * which the editors are declared.
 */
import { expect, it } from 'vitest';
import { editorAddress, editorsFor } from './editor-choice';

const all = { 'VIREO-PRO': true, 'VIREO-LITE': true, 'VIREO-INSTANT': true };
/**
 * Lacks the easy editor, because the cases that use this list run at a width of 1440, where it
 * isn't offered.
 */
const every = ['insta_editor', 'simple_editor', 'pro_editor'];

// The version is upper-cased and gets a trailing space before it is matched. "VIREO-iOS v 1.0.0"
// therefore counts as VIREO-IOS, and the short name "VIREO-L " can't be mistaken for the start of
// a longer one.
it.each([
  ['offers the shop’s editors for a new project', { ...all, 'VIREO-LITE': false }, '', ['insta_editor', 'pro_editor']],
  ['accepts only a real true', { 'VIREO-PRO': 'true', 'VIREO-LITE': true }, '', ['simple_editor']],
  ['opens a project of the pro editor there', all, 'VIREO-PRO_DesktopWin 1.0', ['pro_editor']],
  ['opens a project of the instant editor in all editors', all, 'VIREO-INSTANT_WebDesktop', every],
  ['opens a project of the older web editor in the pro editor', all, 'ONL v 1.0.0', ['pro_editor']],
  ['knows the short name of the pro editor', all, 'VIREO-P v 1.0.0', ['pro_editor']],
  ['knows the short name of the simple editor', all, 'VIREO-L v 1.0.0', ['simple_editor', 'pro_editor']],
  [
    'opens a project of a phone in the simple and pro editors',
    all,
    'VIREO-iOS v 1.0.0',
    ['simple_editor', 'pro_editor'],
  ],
  ['offers nothing for an unknown program', all, 'OTHER 2', []],
])('%s', (_, availableEditors, appVersion, expected) =>
  expect(editorsFor({ availableEditors, Preview: 'PHOTOBOOK' }, appVersion, 1440)).toEqual(expected),
);

// The simple editor isn't available here. The instant editor accepts a LITE version only because
// the product is a print.
it('opens stored prints in the instant editor', () =>
  expect(editorsFor({ availableEditors: { 'VIREO-INSTANT': true }, Preview: 'PRINT' }, 'VIREO-LITE_x', 1440)).toEqual([
    'insta_editor',
  ]));

// The limit is exclusive: 1022 still counts as narrow, 1023 doesn't. "VIREO-EASY-EDITOR" contains
// both EASY and EDIT, so the easy and the pro editor can open that project.
it.each([
  ['for a book in a narrow window', 'PHOTOBOOK', '', 1022, true],
  ['not in a wide window', 'PHOTOBOOK', '', 1023, false],
  ['not for wall pictures', 'CANVAS', '', 1000, false],
  ['for its own projects', 'WALLCALENDAR', 'VIREO-EASY-EDITOR_DesktopWin', 1000, true],
  ['not for a project of the pro editor', 'WALLCALENDAR', 'VIREO-PRO_DesktopWin', 1000, false],
])('offers the easy editor: %s', (_, Preview, appVersion, width, isOffered) => {
  const offered = editorsFor({ availableEditors: all, Preview }, appVersion, width);
  expect(offered.includes('easy_editor')).toBe(isOffered);
  expect(offered).toContain('pro_editor');
});

// At 390 pixels the easy editor displaces all others if it is offered. Otherwise the pro editor is
// dropped, unless that would leave nothing, as with its own project.
it.each([
  ['offers only the easy editor for a new book', '', ['easy_editor']],
  [
    'offers no pro editor for a project of the instant editor',
    'VIREO-INSTANT_WebMobile',
    ['insta_editor', 'simple_editor'],
  ],
  ['offers only the pro editor for its own project', 'VIREO-PRO_DesktopWin', ['pro_editor']],
])('on a phone, %s', (_, appVersion, expected) =>
  expect(editorsFor({ availableEditors: all, Preview: 'PHOTOBOOK' }, appVersion, 390)).toEqual(expected),
);

/**
 * The empty `designId` must not appear in any expected query, since empty values are left out.
 */
const book = { productCode: 'PB', albumCode: 'a-1', themeId: '101', designId: '', preview: 'PHOTOBOOK' };
const prints = { productCode: 'PR', albumCode: 'a-1', preview: 'PRINT' };

// For prints the product code moves from the route to `productId`. The simple editor gets
// everything in the query, but no `sessionId`.
it.each([
  ['pro_editor', book, ['/pro', 'PB', 'a-1'], { sessionId: 'code', themeId: '101' }],
  ['easy_editor', book, ['/create', 'easy', 'PB', 'a-1'], { sessionId: 'code', themeId: '101' }],
  ['insta_editor', prints, ['/lite', 'a-1'], { sessionId: 'code', previewType: 'PRINT', productId: 'PR' }],
  [
    'simple_editor',
    { ...book, copies: 50 },
    ['/editor'],
    { preview: 'PHOTOBOOK', productCode: 'PB', albumCode: 'a-1', themeId: '101', copies: '50' },
  ],
] as const)('%s opens a project at its own address', (editor, project, route, query) =>
  expect(editorAddress(editor, project, 'code')).toEqual({ route, query }),
);
