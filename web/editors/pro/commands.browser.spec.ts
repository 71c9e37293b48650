/*
 * Runs the commands of `pro` by their ids against a real `Editor` and `PhotoStore`, while prompts,
 * toasts and prices are simple stubs. A fresh session is opened before each test. The tests select
 * objects, run commands through `run`, and then compare the page's objects, the undo history or
 * the collected messages. Tests for another product replace the `product` signal on the session
 * after it has opened, so a command sees the new product when it reads it from the session.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, test } from 'vitest';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Editor } from '#web/canvas/editor';
import { mapPages, withObjects, withPage } from '#web/document/changes';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { isOnSide } from '#web/document/layout/sides';
import { isFilled, type PageObject, type Photo } from '#web/document/project';
import { testBackground, testContext, testHolder, testPhoto, testProject, testText } from '#web/document/testing';
import { commandOf } from '#web/editors/shared/commands/command';
import { Clipboard } from '#web/editors/shared/objects/copies/clipboard';
import { askAboutOutside } from '#web/editors/shared/objects/outside';
import { testSession } from '#web/editors/shared/testing';
import { PhotoStore } from '#web/photos/photo-store';
import { pro } from './pro';

/** Creates a session whose open spread has a photo, a text, an empty holder and a locked holder. */
function openSession(clipboard = TestBed.inject(Clipboard)) {
  const context = testContext('PHOTOBOOK');
  // The store and the editor need each other. The callback may name `editor` before it is
  // declared, but it must not be called until the next statement has finished.
  const photos: PhotoStore = new PhotoStore(() => editor.project());
  const editor: Editor = new Editor({ ...context, photo: (image) => photos.photo(image) }, pro.policy);
  const filled = { currentImageName: 'PHOTO1', imageWidth: 6, imageHeight: 4, cropX: 0, cropY: 0 };
  // Each list holds the objects of one page. The four objects are on the page with index 2, and
  // the text `other` is on the page with index 3, which many tests use as the target.
  const project = testProject(
    context.product,
    [],
    [],
    [
      testHolder({ elementId: 'photo', ...filled, borderWidth: 3, stroke: '#ff0000' }),
      testText('Sea', { elementId: 'text', left: 12, top: 9, fill: '#00ff00' }),
      testHolder({ elementId: 'empty', left: 26, top: 5 }),
      testHolder({ elementId: 'locked', left: 30, top: 12, isLocked: true, isLockedByDesign: true }),
    ],
    [testText('Hut', { elementId: 'other' })],
    [],
  );
  photos.put(testPhoto('PHOTO1'));
  editor.open({ ...project, photos: ['PHOTO1'] }, { ...context, photo: (image) => photos.photo(image) });
  editor.pageId.set(project.pages[2]!.id);
  const told: string[] = [];
  const session = testSession({
    editor,
    photos,
    clipboard,
    context: editor.context,
    product: signal(context.product),
    kind: pro,
    layouts: signal(new LayoutIndex([])),
    autoLayout: signal(false),
    user: { user: signal(null) },
    prices: { calculateProductPrice: async () => ({ success: false }) },
    toasts: { info: (text: string) => told.push(text) },
    // Answers each question with its last button, so a test in which the customer agrees depends
    // on the order of the buttons.
    ask: async ({ buttons }: { buttons: { answer: string }[] }) => buttons.at(-1)!.answer,
  });
  // Replaces the selection before the command runs. A call without ids therefore clears it, as
  // `run('paste')` does.
  const run = async (id: string, ...selection: string[]) => {
    editor.selection.set(selection);
    await commandOf(pro, id).run(session, {});
  };
  const object = (id: string) => editor.selected().find(({ elementId }) => elementId === id) as PageObject;
  return { editor, session, run, object, told };
}

let open: ReturnType<typeof openSession>;
beforeEach(() => {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [{ provide: UserSessionService, useValue: { turn: signal(0) } }] });
  // Must come after the module is configured, because the default argument of `openSession`
  // injects the `Clipboard` from it.
  open = openSession();
});

test.each([
  ['delete', 'photo text'],
  ['duplicate', 'photo text'],
  ['lock', 'photo locked'],
  ['unlock', 'photo locked'],
  ['front', 'photo'],
  ['forward', 'photo'],
  ['backward', 'empty'],
  ['back', 'locked'],
  ['align-ha', 'photo'],
  ['align-top', 'photo text'],
  ['ArrowLeft', 'photo text'],
  ['copy-to-all-pages', 'photo'],
  ['duplicate-page', ''],
])('%s is one step, and can be undone and redone exactly', async (id, selection) => {
  const { editor, run } = open;
  const before = editor.project();
  // An empty string splits into one empty id. The filter drops it, so `duplicate-page` runs with
  // nothing selected.
  await run(id, ...selection.split(' ').filter(Boolean));
  const after = editor.project();
  expect(after).not.toBe(before);
  editor.history.undo();
  // `toBe` compares identity: undo has to bring back the very same project object, not just an
  // equal one.
  expect(editor.project()).toBe(before);
  // If one undo leaves nothing more to undo, the command made exactly one step.
  expect(editor.history.canUndo()).toBe(false);
  editor.history.redo();
  expect(editor.project()).toBe(after);
});

test('keeps locked objects when others are deleted, and tells the customer why', async () => {
  await open.run('delete', 'photo', 'locked');
  expect(open.editor.page()!.objects.map(({ elementId }) => elementId)).toEqual(['text', 'empty', 'locked']);
  expect(open.told).toEqual(['toaster.toast_unlock_first_to_del']);
});

test('on a finished card, deletes a photo first, and its place only when that is deleted too', async () => {
  const { editor, session, run } = open;
  Object.assign(session, { product: signal(testContext('CANVAS').product) });
  // An `idPageId` on each page, together with the `CANVAS` product, makes this the finished card
  // of the test's name.
  editor.amend((project) => mapPages(project, (page) => ({ ...page, idPageId: 'design' })));
  const ids = () => editor.page()!.objects.map(({ elementId }) => elementId);
  await run('delete', 'photo');
  // The first deletion takes only the image. The holder `photo` stays in its place in the list,
  // but no object is filled any more.
  expect(ids()).toEqual(['photo', 'text', 'empty', 'locked']);
  expect(editor.page()!.objects.some(isFilled)).toBe(false);
  await run('clear-page');
  // Clearing the page empties the text but keeps its object, so the next deletion still finds all
  // four objects.
  expect(editor.page()!.objects[1]).toMatchObject({ elementId: 'text', text: '' });
  await run('delete', 'photo');
  expect(ids()).toEqual(['text', 'empty', 'locked']);
});

// The last column is the image expected in the holder afterwards: none if it may be deleted,
// `PHOTO1` if `PH_delete` forbids that.
test.each([
  ['leaves the place of a photo on a finished card', {}, undefined],
  ['returns a photo that may not be deleted', { PH_delete: false }, 'PHOTO1'],
])('dragging objects off the page %s', async (_, settings, currentImageName) => {
  const { editor, session } = open;
  const product = { ...testContext('CANVAS').product, settings };
  Object.assign(session, { product: signal(product), removesOutside: signal(true) });
  editor.amend((project) => mapPages(project, (page) => ({ ...page, idPageId: 'design' })));
  const before = editor.project();
  const { left } = editor.page()!.objects[0]!;
  editor.selection.set(['photo', 'text']);
  // Moves both objects far beyond the left edge, as a drag would, before the outside check runs.
  editor.change('object_move', (project) =>
    withObjects(project, ['photo', 'text'], (each) => ({ ...each, left: -50 })),
  );
  await askAboutOutside(session);
  // The text is gone in both cases, while the holder stays and gets its old `left` back.
  expect(editor.page()!.objects.map(({ elementId }) => elementId)).toEqual(['photo', 'empty', 'locked']);
  const photo = editor.page()!.objects[0] as Photo;
  expect([photo.left, photo.currentImageName]).toEqual([left, currentImageName]);
  // A single undo returns to the state before the drag, so the move and what `askAboutOutside` did
  // must form one step.
  editor.history.undo();
  expect(editor.project()).toBe(before);
});

test.each(['paste', 'duplicate', 'copy-to-all-pages'])(
  'on finished cards, copied photos only fill empty places: %s',
  async (id) => {
    const { editor, session, run } = open;
    Object.assign(session, { product: signal(testContext('CANVAS').product) });
    editor.amend((project) => mapPages(project, (page) => ({ ...page, idPageId: 'design' })));
    const places = () => editor.project().pages.map(({ objects }) => objects.length);
    const before = places();
    await run('copy', 'photo', 'text');
    await run(id, 'photo', 'text');
    // The number of objects on each page stays the same, so neither the photo nor the text may be
    // added as a new object.
    expect(places()).toEqual(before);
    // Pasting and duplicating fill the holder `empty` too, which gives two filled places. Copying
    // to all pages leaves the open page with its one photo.
    expect(editor.page()!.objects.filter(isFilled)).toHaveLength(id === 'copy-to-all-pages' ? 1 : 2);
  },
);

test.each([
  ['text', ['2:right']],
  ['text', ['3:left', '3:right']],
  ['text empty', ['3:right']],
])('copies %s to exactly the picked pages: %s', async (selection, picked) => {
  const { editor, session, run } = open;
  const { pages } = editor.project();
  const { product } = editor.context();
  // Holds the objects themselves, not their ids. Whatever is missing from this set after the
  // command counts as added, so untouched objects must keep their identity.
  const there = new Set(pages.flatMap(({ objects }) => objects));
  // Turns the page index of a half into the page's id: `2:right` becomes the id of the page with
  // index 2, followed by `:right`.
  session.view.pickedHalves.set(new Set(picked.map((half) => half.replace(/\d/, (index) => pages[Number(index)]!.id))));
  await run('copy-to-selected-pages', ...selection.split(' '));
  const added = editor
    .project()
    .pages.flatMap((page, index) =>
      page.objects
        .filter((object) => !there.has(object))
        .map((object) => `${index}:${isOnSide(object, page, 'left', product) ? 'left' : 'right'}`),
    );
  // The added objects are written in the same form as the picks. In the last row two objects are
  // selected but one entry is expected, so just one of them is copied.
  expect(added).toEqual(picked);
});

test('lays a copied photo beside its original, and moves nothing else, also if layouts are automatic', async () => {
  const { editor, session, run } = open;
  Object.assign(session, { autoLayout: signal(true), layouts: signal(new LayoutIndex([])) });
  const before = editor.page()!.objects;
  await run('duplicate', 'photo');
  const after = editor.page()!.objects;
  expect(after).toHaveLength(before.length + 1);
  // With one object more and all the earlier ones still equal, the copy is the only change.
  expect(after).toEqual(expect.arrayContaining([...before]));
});

test('replaces the photo of a print when another one is pasted and the customer agrees', async () => {
  const { editor, session, run } = open;
  Object.assign(session, { product: signal(testContext('RETRO').product) });
  await run('copy', 'photo');
  // Changes the image after copying. Otherwise the holder would show `PHOTO1` anyway and the paste
  // would prove nothing.
  editor.amend((project) =>
    withObjects(project, ['photo'], (photo) => ({ ...photo, currentImageName: 'PHOTO2' }) as PageObject),
  );
  await run('paste');
  expect(editor.page()!.objects.filter(isFilled)).toMatchObject([{ elementId: 'photo', currentImageName: 'PHOTO1' }]);
});

/**
 * These ids are joined into the expected text, so their order must match the order in
 * `pro.commands`.
 */
const handling = 'ArrowLeft ArrowRight ArrowUp ArrowDown wider narrower higher lower turn-left turn-right';

test.each([
  ['photo', `select-nothing copy copy-style ${handling}`],
  ['text', `select-nothing copy copy-text copy-style paste-style ${handling} write`],
  ['ground', 'select-nothing copy'],
])('offers no command that the product forbids: %s', async (id, offered) => {
  const { editor, session, run } = open;
  const ground = { ...testBackground(editor.page()!, { currentImageName: 'sand.jpg' }), elementId: 'ground' };
  editor.amend((project) =>
    withPage(project, editor.pageId(), (page) => ({ ...page, objects: [ground, ...page.objects] })),
  );
  // Reads as false for whatever setting a command looks up, so the test needs no list of settings.
  const settings = new Proxy({}, { get: () => false });
  Object.assign(session, { product: signal({ ...testContext('PHOTOBOOK').product, settings }) });
  // Fills the clipboard and the copied style first, so that a missing `paste` is due to the
  // settings and not to an empty clipboard.
  await run('copy', id);
  await run('copy-style', id);
  const applying = () => pro.commands.filter(({ applies }) => applies(session)).map((command) => command.id);
  const selected = applying();
  editor.selection.set([]);
  const always = applying();
  // Commands that also apply without a selection are taken out, which leaves those that the
  // selected object adds.
  expect(selected.filter((command) => !always.includes(command)).join(' ')).toBe(offered);
  expect(always.filter((command) => ['paste', 'clear-page'].includes(command))).toEqual([]);
});

test('does not unlock what a design keeps locked', async () => {
  const { editor, run, told } = open;
  editor.amend((project) => ({
    ...project,
    pages: project.pages.map((page) => ({
      ...page,
      objects: page.objects.map((object) =>
        object.elementId === 'locked' ? { ...object, mayBeUnlocked: false } : object,
      ),
    })),
  }));
  await run('unlock', 'locked');
  // The `amend` above changed the project too, yet there is nothing to undo. So `amend` records no
  // step, and the refused command records none either.
  expect(editor.history.canUndo()).toBe(false);
  expect(told).toEqual(['toaster.toast_object_unlock_not_allowed']);
});

test('offsets copies on the same page, and keeps their position on another page', async () => {
  const { editor, run, session } = open;
  const place = () => editor.selected().map(({ left, top }) => [left, top]);
  await run('copy', 'photo', 'text');
  await run('paste');
  await run('paste');
  // The offset is 10 * 2.54 / 72, about 0.353, so the photo at 2, 3 lands near 2.353, 3.353. After
  // two pastes the selected copies are still one offset away from the originals, not two.
  expect(place()).toEqual([
    [expect.closeTo(2 + (10 * 2.54) / 72), expect.closeTo(3 + (10 * 2.54) / 72)],
    [expect.closeTo(12 + (10 * 2.54) / 72), expect.closeTo(9 + (10 * 2.54) / 72)],
  ]);
  session.view.page.set(editor.project().pages[3]!.id);
  await run('paste');
  expect(place()).toEqual([
    [2, 3],
    [12, 9],
  ]);
});

test('pastes objects into another project, together with their photos', async () => {
  await open.run('copy', 'photo');
  // The original is deleted after copying, so the paste can't depend on it still being there.
  await open.run('delete', 'photo');
  const other = openSession(open.session.clipboard);
  // Both sessions start with `PHOTO1`. It is removed here from the store and below from the
  // project, so the paste has to bring it along.
  other.session.photos.remove(['PHOTO1']);
  other.editor.open({ ...other.editor.project(), photos: [] });
  other.editor.pageId.set(other.editor.project().pages[3]!.id);
  await other.run('paste');
  expect(other.editor.selected()).toMatchObject([{ currentImageName: 'PHOTO1', left: 2, top: 3 }]);
  expect(other.editor.project().photos).toEqual(['PHOTO1']);
  expect(other.session.photos.photo('PHOTO1')).toBeDefined();
});

test('copies the look of objects and whole pages, without their content', async () => {
  const { editor, run, session } = open;
  await run('copy-style', 'photo');
  await run('paste-style', 'empty', 'text');
  // The result follows the order of the selection, not that of the page. The empty holder takes
  // the photo's border, while the text keeps its own fill.
  expect(editor.selected()).toMatchObject([{ borderWidth: 3, stroke: '#ff0000' }, { fill: '#00ff00' }]);
  const ground = testBackground(editor.page()!, { currentImageName: 'sand.jpg' });
  editor.amend((project) => ({
    ...project,
    pages: project.pages.map((page) =>
      page.id === session.view.page() ? { ...page, objects: [ground, ...page.objects] } : page,
    ),
  }));
  await run('copy', 'photo');
  await run('copy-page-style');
  session.view.page.set(editor.project().pages[3]!.id);
  await run('paste');
  const own = { maskImage: 'heart.png', filters: [{ type: 'Sepia' }], opacity: 0.5 } as const;
  // The pasted photo is still selected, so it gets a mask, a filter and an opacity that the copied
  // page's photo doesn't have.
  editor.change('modified', (project) => withObjects(project, editor.selection(), (photo) => ({ ...photo, ...own })));
  await run('paste-page-style');
  // The page gains the background and `Hut` turns green but keeps its words. On the photo, mask
  // and filters stay as content, while opacity counts as look and is reset.
  expect(editor.page()!.objects).toMatchObject([
    { elementType: 'background', currentImageName: 'sand.jpg' },
    { text: 'Hut', fill: '#00ff00' },
    { maskImage: 'heart.png', filters: own.filters, opacity: undefined },
  ]);
});

test.each(['paste-style', 'paste-page-style'])('keeps the look of objects that a design has fixed: %s', async (id) => {
  const { editor, session, run } = open;
  await run('copy-style', 'text');
  await run('copy-page-style');
  session.view.page.set(editor.project().pages[3]!.id);
  // The copied style is green and would show on this text, but `isContentLocked` has to keep it
  // out.
  editor.amend((project) => withObjects(project, ['other'], (text) => ({ ...text, isContentLocked: true })));
  const before = editor.page()!.objects;
  await run(id, 'other');
  expect(editor.page()!.objects).toEqual(before);
});

test.each(['copy-to-all-pages', 'paste-page-style'])('keeps a locked background: %s', async (id) => {
  const { editor, session, run } = open;
  const [from, to] = editor.project().pages.slice(2);
  const green = testBackground(from!, { elementId: 'green', fill: '#00ff00' });
  const locked = testBackground(to!, { elementId: 'red', fill: '#ff0000', isLocked: true });
  editor.amend((project) =>
    mapPages(project, (page) => {
      // Comparing by identity works because `mapPages` gets the project from which `from` and `to`
      // were taken.
      const ground = page === from ? green : page === to ? locked : undefined;
      return ground ? { ...page, objects: [ground, ...page.objects] } : page;
    }),
  );
  await run('copy-page-style');
  // Pasting acts on the open page, so the target page must be opened first. Copying to all pages
  // starts from the page with the green background.
  if (id === 'paste-page-style') session.view.page.set(to!.id);
  await run(id, 'green');
  const grounds = editor.project().pages[3]!.objects.filter(({ elementType }) => elementType === 'background');
  // The locked background must be neither replaced nor joined by a second one.
  expect(grounds).toEqual([locked]);
});

test('resizes and turns objects by keys around their middle, and a held key is one step', async () => {
  const { editor, session } = open;
  const before = editor.page()!.objects.find(({ elementId }) => elementId === 'photo')!;
  editor.selection.set(['photo']);
  // The same object goes with all four commands and stands for one key being held down. This is
  // what joins their changes into one step.
  const press = {};
  for (const id of ['wider', 'wider', 'higher', 'turn-left']) await commandOf(pro, id).run(session, { press });
  // Two presses of `wider` add 0.1 each, and `left` moves back by half of the 0.2 to keep the
  // middle in place. Turning left gives 359, not a negative angle.
  expect(editor.selected()[0]).toMatchObject({
    width: expect.closeTo(before.width + 0.2),
    left: expect.closeTo(before.left - 0.1),
    height: expect.closeTo(before.height + 0.1),
    angle: 359,
  });
  editor.history.undo();
  expect(editor.history.canUndo()).toBe(false);
});
