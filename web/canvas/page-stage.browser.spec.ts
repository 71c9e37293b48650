/*
 * Drives a real PageStage in the browser with synthetic mouse, touch, typing and composition
 * events, and checks the results in the editor's records, in the reported happenings and in the
 * pixels of the canvas. The helper `show` opens a frozen project of one page in an Editor, puts a
 * stage on it and returns the tools of a test. Changes run from an event through the stage into
 * the editor, or from the editor to the stage when `follow` is called. Pixels are judged against a
 * separate drawing of the same records by `drawPage`. Tests share the table of picture addresses
 * and the list of open stages, so what a test changes there must be put back.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { mapObjects, withObjects } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import type { PhotoRecord } from '#web/document/photo-record';
import { coverHolder } from '#web/document/placement/placement';
import type { Page, PageObject, Photo, Text } from '#web/document/project';
import { testProduct } from '#web/document/testing';
import { withColour } from '#web/document/texts/text-styles';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawPage } from './draw-page';
import { Editor } from './editor';
import { PictureBox } from './objects/picture-box';
import { PageStage, type StageOptions } from './page-stage';
import { instantPolicy, proPolicy, simplePolicy } from './policy';
import type { PageText } from './texts/page-text';

/** Pixels per centimetre: the page has 20 by 10 cm, and the canvas 400 by 200 pixels. */
const PIXELS = 20;

/**
 * The four quarters have different colours, so a wrong crop, turn or flip shows up in the pixels.
 * Index 1 lands at (40, 0), index 2 at (0, 30) and index 3 at (40, 30).
 */
function picture(): string {
  const canvas = document.createElement('canvas');
  canvas.width = 80;
  canvas.height = 60;
  const surface = canvas.getContext('2d')!;
  for (const [index, colour] of ['#c33', '#3c3', '#33c', '#cc3'].entries()) {
    surface.fillStyle = colour;
    surface.fillRect((index % 2) * 40, index > 1 ? 30 : 0, 40, 30);
  }
  return canvas.toDataURL();
}

const broken = 'data:image/png;base64,AAAA';
const addresses: Record<string, string> = { good: picture(), bad: broken };
/**
 * Holds just a product and a photo lookup, hence the cast. The lookup reads `addresses` at each
 * call, so a test can change where a name leads while its stage is open. Any name gets a record,
 * even one without an address.
 */
const context = {
  product: testProduct('CANVAS', { bleed: 0 }),
  photo: (name: string) => ({ Image: name, width: 80, height: 60, localUrl: addresses[name] }) as PhotoRecord,
} as unknown as ProjectContext;

const box = (left: number, top: number, width: number, height: number) => ({ left, top, width, height, angle: 0 });
/**
 * The crop is worked out for `place` before `more` is applied, so a size or rotation in `more`
 * leaves the crop as it was. `more` is spread last and wins over everything else, including the
 * angle of 0 that comes from `box`.
 */
function photo(elementId: string, place: ReturnType<typeof box>, more: Partial<Photo> = {}): Photo {
  const filled = { currentImageName: 'good', ...coverHolder({ width: 4, height: 3 }, place) };
  return { elementType: 'image', elementId, name: elementId, owner: 'user', ...place, ...filled, ...more };
}
const text: Text = {
  elementType: 'text',
  elementId: 'text',
  name: 'text',
  ...box(2, 7, 6, 0.5),
  text: 'Sea',
  fontFamily: 'sans-serif',
  fontSize: 12,
  fill: '#000000',
};

/** Freezes a value with everything in it, because nothing may change a record in place. */
function frozen<T>(value: T): T {
  // Goes down through nested objects and arrays and returns the same value, so identity checks
  // still work. A later write to a frozen record throws, because modules run in strict mode. A
  // value that contains itself would recurse without end.
  if (value && typeof value === 'object') Object.values(Object.freeze(value)).forEach(frozen);
  return value;
}

/**
 * Stages that still have to be disposed after the test. `splice(0)` hands them over and empties
 * the list in one go, so the next test starts with none. The canvases leave the document only
 * after the disposal has finished.
 */
const open: PageStage[] = [];
afterEach(async () => {
  await Promise.all(open.splice(0).map((stage) => stage.dispose()));
  document.body.replaceChildren();
});

/**
 * Returns once the first page is shown and its pictures are loaded or have failed. The page
 * measures 20 by 10 cm for each kind, and `options` can replace the size of the stage or add
 * callbacks.
 */
async function show(
  objects: readonly PageObject[],
  policy = proPolicy,
  options: Partial<StageOptions> = {},
  kind: Page['kind'] = 'page',
) {
  const page: Page = { id: 'page', kind, width: 20, height: 10, objects };
  // Only a spread gets the photo book. `strayPixels` draws with the shared `context` and therefore
  // with the canvas product, so it suits pages of the other kind.
  const product = kind === 'spread' ? testProduct('PHOTOBOOK') : context.product;
  const editor = new Editor({ ...context, product }, policy);
  editor.open(frozen({ pages: [page], photos: [], orientation: 'landscape' }));
  const element = document.body.appendChild(document.createElement('canvas'));
  const pictures = new Pictures({
    RESOURCE_URL_AMAZON: '',
    RESOURCE_URL_AMAZON_LAMDA: '',
    RESOURCE_CONTAINER: '',
    PROJECT_NORMAL: '',
    oemCode: 'QY-AT',
  });
  const stage = new PageStage(element, editor, pictures, { width: 400, height: 200, ...options });
  open.push(stage);
  // Brings the stage up to date with the editor: first the objects of the page, then the selection
  // among them. Returns the names of the pictures that couldn't be loaded, which is an empty list
  // if all went well.
  const follow = async () => {
    const failed = await stage.show(editor.page()!);
    stage.selecting.follow();
    return failed;
  };
  await follow();
  // Takes a position in centimetres from the corner of the canvas, as long as the stage isn't
  // zoomed: [3, 3] becomes 60 pixels right and 60 down. `more` can replace the mouse button.
  const mouse = (type: string, [x, y]: [number, number], more = {}) => {
    const corner = stage.canvas.upperCanvasEl.getBoundingClientRect();
    const at = { clientX: corner.left + x * PIXELS, clientY: corner.top + y * PIXELS };
    // Fabric listens for moves and releases on the document while a button is down, so that a
    // gesture can leave the canvas. Only the press has to hit the canvas itself.
    const target = type === 'mousedown' ? stage.canvas.upperCanvasEl : document;
    target.dispatchEvent(new MouseEvent(type, { ...at, bubbles: true, button: 0, ...more }));
  };
  // Selects with one click, then drags with a second press by way of the halfway point: from [3,
  // 3] to [5, 4.2] through [4, 3.6]. The click would reduce a selection of several objects to one,
  // so group moves send their own events.
  const drag = async (from: [number, number], to: [number, number]) => {
    // The first press only selects.
    mouse('mousedown', from);
    mouse('mouseup', from);
    mouse('mousedown', from);
    mouse('mousemove', [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2]);
    mouse('mousemove', to);
    mouse('mouseup', to);
    await follow();
  };
  // Reads the record afresh from the editor, not from the stage. Since records are replaced and
  // not altered, a record kept from an earlier call still shows the former state.
  const object = (id: string) => editor.page()!.objects.find(({ elementId }) => elementId === id) as Photo;
  /** Counts the pixels in which the stage differs from a separate drawing of its records. */
  const strayPixels = async () => {
    // Handles and marks aren't part of the records, so they have to be gone before the pixels are
    // read. The selection stays empty afterwards, so a test that needs one must check it before
    // this call or select again.
    editor.selection.set([]);
    stage.selecting.follow();
    const marks = stage.canvas.marks;
    // The marks are taken away for one synchronous rendering and put back at once, so no other
    // rendering can run without them.
    stage.canvas.marks = undefined;
    stage.canvas.renderAll();
    stage.canvas.marks = marks;
    const shown = stage.canvas.getContext().getImageData(0, 0, 400, 200).data;
    const target = document.createElement('canvas');
    await drawPage(target, editor.page()!, editor.project(), context, pictures, { width: 400 });
    const drawn = target.getContext('2d')!.getImageData(0, 0, 400, 200).data;
    // The data has four values for each pixel, and each value that is more than 40 of 255 apart
    // counts. The tolerance lets small differences in smoothed edges pass, while a displaced edge
    // or a wrong colour is counted.
    return shown.filter((value, index) => Math.abs(value - drawn[index]!) > 40).length;
  };
  return { editor, stage, follow, drag, mouse, object, strayPixels };
}

describe('draws exactly what the records say', () => {
  test('after a change, a gesture, an undo and a redo', async () => {
    // Combines a free angle, a quarter turn, a flip and a border in one photo, so that a wrong
    // order of these transformations shows in the comparison.
    const turned = photo('b', box(11, 3, 5, 4), {
      angle: 20,
      rotation: 90,
      flipX: true,
      borderWidth: 6,
      stroke: '#000000',
    });
    const { editor, follow, drag, object, strayPixels } = await show([photo('a', box(2, 2, 4, 3)), turned, text]);
    expect(await strayPixels()).toBe(0);

    // Moves the neighbour from 11 to 10 through the editor alone, so the stage learns of it only
    // from `follow`. The snapping below counts on the new place.
    editor.change('object_change', (project) =>
      withObjects(project, ['b'], (each) => ({ ...each, left: each.left - 1 })),
    );
    await follow();
    expect(await strayPixels()).toBe(0);

    const before = object('a');
    // The drag alone would put the photo at left 4 and top 3.2, with its middle at 3.2 + 1.5 =
    // 4.7. The neighbour's middle is at 3 + 4 / 2 = 5, so the photo moves another 0.3 down to top
    // 3.5.
    await drag([3, 3], [5, 4.2]);
    // The photo has snapped down into line with the middle of its neighbour.
    expect(object('a')).toMatchObject({ left: expect.closeTo(4), top: expect.closeTo(3.5) });
    expect(await strayPixels()).toBe(0);

    editor.history.undo();
    await follow();
    // `toBe` demands the very record from before the drag. An equal copy would fail, so this shows
    // that an undo brings back the old objects themselves.
    expect(object('a')).toBe(before);
    expect(editor.selection()).toEqual(['a']);
    expect(await strayPixels()).toBe(0);

    editor.history.redo();
    await follow();
    expect(await strayPixels()).toBe(0);
  });

  test('with several objects moved together, and one of them changed by a tool', async () => {
    const { editor, stage, follow, mouse, object, strayPixels } = await show([
      photo('a', box(2, 2, 4, 3)),
      photo('b', box(8, 4, 4, 3), { angle: 30 }),
    ]);
    editor.selection.set(['a', 'b']);
    await follow();
    // Pressing on one of the selected objects moves them all by the same distance: 2 to the right,
    // which takes the lefts from 2 and 8 to 4 and 10.
    mouse('mousedown', [3, 3]);
    for (const type of ['mousemove', 'mouseup']) mouse(type, [5, 3.4]);
    await follow();
    expect([object('a').left, object('b').left]).toEqual([expect.closeTo(4), expect.closeTo(10)]);
    // Changes one member while both are still selected together. The stage has to take over the
    // new width without breaking up the selection or shifting the members.
    editor.change('object_change', (project) => withObjects(project, ['b'], (each) => ({ ...each, width: 5 })));
    await follow();
    expect(stage.canvas.getActiveObjects()).toHaveLength(2);
    // A click without a move, inside the group, narrows the selection to the object under the
    // pointer. Photo a now begins at left 4, so [5, 4] lies on it.
    for (const type of ['mousedown', 'mouseup']) mouse(type, [5, 4]);
    expect(editor.selection()).toEqual(['a']);
    expect(await strayPixels()).toBe(0);
  });
});

test('finds the topmost object and the position under the pointer, also when zoomed in', async () => {
  const { stage } = await show([photo('a', box(2, 2, 6, 4)), photo('b', box(6, 4, 6, 4), { angle: 45 })]);
  const { left, top } = stage.canvas.upperCanvasEl.getBoundingClientRect();
  const at = (x: number, y: number) => stage.under({ clientX: left + x, clientY: top + y });
  expect(at(60, 60)).toMatchObject({ place: { x: 3, y: 3 }, object: { elementId: 'a' } });
  // Pixel (160, 110) is the place (8, 5.5), well inside the turned photo. Pixel (123, 83) is
  // (6.15, 4.15), inside the upright box of b but just beyond its corner once it is turned by 45
  // degrees around its middle, so a is found there.
  expect(at(160, 110).object?.elementId).toBe('b');
  expect(at(123, 83).object?.elementId).toBe('a');
  // Zooming keeps the place under the pointer, so (3, 3) stays at pixel 60. A centimetre now takes
  // 40 pixels, and the view begins at 1.5 cm in both directions.
  stage.zoomTo(2, { clientX: left + 60, clientY: top + 60 });
  expect(at(60, 60)).toMatchObject({ place: { x: 3, y: 3 }, object: { elementId: 'a' } });
  // Sideways the view stops at the edge of the page, so pixel 60 shows 60 / 40 = 1.5 cm. Downwards
  // it moves by the full 40 pixels, or 1 cm, from 3 to 2.
  stage.panBy(1000, 40);
  expect(at(60, 60).place).toEqual({ x: expect.closeTo(1.5), y: expect.closeTo(2) });
});

test('a press passes through transparent parts of a sticker, and never moves a locked one', async () => {
  const ring = {
    elementType: 'clipart',
    elementId: 'ring',
    name: 'ring',
    currentImageName: 'ring',
    isLockedByDesign: true,
  } as const;
  const place = box(2, 2, 8, 4);
  const { editor, stage, drag, object } = await show([photo('a', place), { ...ring, ...place }]);
  // Only the left half is painted, so the sticker can be hit from 2 to 6 cm and is transparent
  // from 6 to 10. A press at 3 meets the ring, which is selected but stays; a press at 8 reaches
  // the photo below and moves it.
  const halfSeen = document.createElement('canvas');
  halfSeen.getContext('2d')!.fillRect(0, 0, halfSeen.width / 2, halfSeen.height);
  // Both objects are PictureBoxes, and the sticker is the later one in the stack.
  const sticker = stage.canvas.getObjects().findLast((each) => each instanceof PictureBox) as PictureBox;
  sticker.picture = halfSeen;
  await drag([3, 3], [5, 3]);
  expect([editor.selection(), object('ring').left]).toEqual([['ring'], 2]);
  await drag([8, 3], [9, 3]);
  expect([editor.selection(), object('a').left]).toEqual([['a'], expect.closeTo(3)]);
});

test("combines a change from outside with the one that the customer's hand is making", async () => {
  const { editor, follow, mouse, object, strayPixels } = await show([photo('a', box(2, 2, 4, 3))]);
  mouse('mousedown', [3, 3]);
  mouse('mousemove', [4, 4]);
  mouse('mouseup', [4, 4]);
  expect(object('a').left, 'the first press only selects').toBe(2);
  // The distance counts from this press: the last move is 3 cm away from it, so left ends at 2 + 3
  // = 5. The opacity set halfway must survive the end of the gesture, and the gesture must survive
  // the new records.
  mouse('mousedown', [3, 3]);
  mouse('mousemove', [5, 4]);
  editor.amend((project) => mapObjects(project, (each) => ({ ...each, opacity: 0.5 })));
  await follow();
  mouse('mousemove', [6, 4]);
  mouse('mouseup', [6, 4]);
  await follow();
  expect(object('a')).toMatchObject({ left: expect.closeTo(5), opacity: 0.5 });
  expect(await strayPixels()).toBe(0);
});

test('a resized holder snaps to the edges of others, and its other edges stay', async () => {
  const { editor, follow, drag, object, strayPixels } = await show([
    photo('a', box(2, 2, 4, 3)),
    photo('b', box(8, 6, 4, 3)),
  ]);
  // The handles exist only on a selected object, and the drag has to begin on one.
  editor.selection.set(['a']);
  await follow();
  // Pulls the handle in the middle of the right edge, at x = 2 + 4. The edge is let go at 7.8 and
  // snaps to the neighbour's left edge at 8, which makes the width 6.
  await drag([6, 3.5], [7.8, 3.5]);
  expect(object('a')).toMatchObject({ left: expect.closeTo(2), width: expect.closeTo(6), height: expect.closeTo(3) });
  // Pulls the lower right corner, now at (8, 5). The pointer alone would give 6.1 by 3.9, but a
  // corner keeps the proportion of 6 to 3, so the quotient stays 2.
  await drag([8, 5], [8.1, 5.9]);
  expect(object('a')).toMatchObject({ left: expect.closeTo(2), top: expect.closeTo(2) });
  expect(object('a').width / object('a').height).toBeCloseTo(2);
  expect(await strayPixels()).toBe(0);
});

test('puts every typed letter into the project, and undoes the typing as one step', async () => {
  const { editor, stage, follow, strayPixels } = await show([text]);
  const typed = () => editor.page()!.objects[0] as Text;
  const live = stage.canvas.item(0) as unknown as {
    enterEditing(): void;
    hiddenTextarea: HTMLTextAreaElement;
    isEditing: boolean;
  };
  editor.selection.set(['text']);
  await follow();
  live.enterEditing();
  // Each round replaces the whole content of the hidden field, as the browser does before it
  // reports input. Editing must go on after `follow`, or the next letter of the customer would be
  // lost.
  for (const value of ['Sea a', 'Sea and wind and more words than one line can hold']) {
    live.hiddenTextarea.value = value;
    live.hiddenTextarea.dispatchEvent(new Event('input'));
    await follow();
    expect([typed().text, live.isEditing]).toEqual([value, true]);
  }
  // The longer words need more than one line in a width of 6 cm, so the box grows from its height
  // of 0.5. It grows downwards, because the top stays at 7.
  expect(typed().height).toBeGreaterThan(0.9);
  expect(typed().top).toBeCloseTo(7);
  // The customer can go on typing after a save, and after an undo.
  editor.settle();
  // One undo takes back both inputs and leaves nothing else to undo. The text is still being
  // edited, so the hidden field must get the old words too and keep the focus.
  editor.history.undo();
  await follow();
  expect([typed().text, editor.history.canUndo(), live.isEditing]).toEqual(['Sea', false, true]);
  expect([live.hiddenTextarea.value, document.activeElement]).toEqual(['Sea', live.hiddenTextarea]);
  expect(await strayPixels()).toBe(0);
});

test('keeps a new text open for typing when it gets another colour', async () => {
  const { editor, stage, follow } = await show([{ ...text, text: '', pt: 'Text' }]);
  // `live` is fetched before the colour changes. The checks below can hold only if the stage
  // updates this same object; a replacement would leave it behind with the old colour.
  stage.type('text');
  const live = stage.canvas.item(0) as unknown as PageText;
  editor.amend((project) => withObjects(project, ['text'], (each) => ({ ...each, fill: '#ffffff' }) as Text));
  await follow();
  expect([live.isEditing, live.text, live.hiddenTextarea!.value, live.fill]).toEqual([true, '', '', '#ffffff']);
});

test('undoes typing word by word, with the cursor in the right place', async () => {
  const { editor, stage, follow } = await show([text]);
  stage.type('text', 'end');
  const live = stage.canvas.item(0) as unknown as PageText;
  const field = live.hiddenTextarea!;
  for (const letter of ', the sea') {
    // The mode 'end' puts the cursor behind the inserted letter, so the next round appends to it.
    field.setRangeText(letter, field.selectionStart, field.selectionEnd, 'end');
    field.dispatchEvent(new Event('input'));
  }
  // The typed letters form the steps ",", " ", "the " and "sea": a space closes the word before
  // it. Each undo removes one step and puts the cursor at the end of what is left.
  for (const expected of ['Sea, the ', 'Sea, ', 'Sea,']) {
    editor.history.undo();
    await follow();
    expect([field.value, field.selectionStart]).toEqual([expected, expected.length]);
  }
  editor.history.redo();
  expect((editor.page()!.objects[0] as Text).text).toBe('Sea, ');
});

test('styles the selected characters while the customer types, as a step of its own', async () => {
  const { editor, stage, follow } = await show([text]);
  const typed = () => editor.page()!.objects[0] as Text;
  stage.type('text');
  const live = stage.canvas.item(0) as unknown as PageText;
  // Imitates typing at the end of the text. For an empty value, everything is selected first, as
  // when the customer deletes the whole text. The selection is set before the input event, which
  // is when the stage compares old and new text.
  const write = (value: string) => {
    const end = live.text.length;
    live.setSelectionEnd(end);
    live.setSelectionStart(value ? end : 0);
    live.hiddenTextarea!.value = value;
    live.hiddenTextarea!.setSelectionRange(value.length, value.length);
    live.hiddenTextarea!.dispatchEvent(new Event('input'));
  };
  write('Sea \u{1F30A} and\u00A9 sky');
  expect(typed().text).toBe('Sea  and\u00A9 sky');
  live.setSelectionStart(0);
  live.setSelectionEnd(3);
  await follow();
  const range = stage.typingPlace()!.range!;
  expect(range).toEqual({ from: 0, to: 3 });
  stage.restyle('text_color', (record) => withColour(record, '#ff0000', range));
  await follow();
  write('Sea  and\u00A9 skies');
  expect(typed()).toMatchObject({ text: 'Sea  and\u00A9 skies', styles: { 0: { 2: { fill: '#ff0000' } } } });
  expect(live.isEditing).toBe(true);
  // An emptied text keeps its colour for what is typed next.
  write('');
  expect(typed()).toMatchObject({ text: '', fill: '#ff0000' });
  // The first undo takes back both the typing of "skies" and the emptying, the second one the
  // colour, and the third one the first typing. The colour in between keeps the typing before and
  // after it apart.
  for (const expected of [{ text: 'Sea  and\u00A9 sky', fill: '#000000' }, { styles: undefined }, { text: 'Sea' }]) {
    editor.history.undo();
    expect(typed()).toMatchObject(expected);
  }
});

test('a key that clears the selection also clears it in the hidden text field', async () => {
  const { stage } = await show([text]);
  stage.type('text');
  const live = stage.canvas.item(0) as unknown as PageText;
  for (const [way, key, caret] of [
    ['moveCursorRight', 'End', 3],
    ['moveCursorLeft', 'Home', 0],
    ['moveCursorDown', 'ArrowDown', 3],
    ['moveCursorUp', 'ArrowUp', 0],
  ] as const) {
    // Selects everything again in each round, so that every key has a selection to clear. The text
    // has a single line, so the down key goes to its end and the up key to its start.
    live.selectAll();
    live[way](new KeyboardEvent('keydown', { key }));
    const { selectionStart, selectionEnd } = live.hiddenTextarea!;
    expect([selectionStart, selectionEnd]).toEqual([caret, caret]);
  }
});

test('leaves the text alone while an input method is composing', async () => {
  const { editor, stage } = await show([text]);
  stage.type('text');
  const field = (stage.canvas.item(0) as unknown as PageText).hiddenTextarea!;
  const compose = (type: string) => field.dispatchEvent(new CompositionEvent(type));
  compose('compositionstart');
  // The symbol stands in the field while the composition runs, and an input event must not remove
  // it, because that would disturb the input method. It is filtered out only when the composition
  // ends, which leaves both field and record empty.
  field.value = '\u2600';
  field.setSelectionRange(1, 1);
  compose('compositionupdate');
  field.dispatchEvent(new Event('input'));
  expect(field.value).toBe('\u2600');
  compose('compositionend');
  expect([field.value, (editor.page()!.objects[0] as Text).text]).toEqual(['', '']);
});

test("marks a picture that can't be loaded, keeps its record, and can try again", async () => {
  const { editor, stage, follow, object } = await show([photo('a', box(2, 2, 4, 3))]);
  editor.change('object_change', (project) =>
    withObjects(project, ['a'], (each) => ({ ...each, currentImageName: 'bad' }) as Photo),
  );
  expect(await follow()).toEqual(['bad']);
  expect(object('a').currentImageName).toBe('bad');
  // The pixel lies at (3, 3), in the upper left quarter of the photo, which is red when the good
  // picture shows. Equal red and green values mean that the grey of an empty holder is there
  // instead.
  const grey = () => stage.canvas.getContext().getImageData(60, 60, 1, 1).data.slice(0, 3);
  stage.canvas.renderAll();
  const [red, green] = grey();
  expect(red).toBe(green);
  // The same name now leads to a working picture, so a retry can succeed without a change to the
  // record. The table is shared, so the broken address is put back afterwards.
  addresses['bad'] = addresses['good']!;
  expect(await stage.retry()).toEqual([]);
  addresses['bad'] = broken;
});

test('in the instant editor, moves a photo inside its holder, or both when dragged by the edge', async () => {
  const { drag, object } = await show([photo('a', box(2, 2, 4, 4))], instantPolicy);
  const { cropX } = object('a');
  // A drag from the middle shifts the photo 0.2 to the left within its holder, so the crop begins
  // 0.2 further right. The second drag starts 0.2 from the left edge and moves the holder by 3,
  // from 2 to 5.
  await drag([4, 4], [3.8, 4]);
  expect(object('a')).toMatchObject({ left: 2, cropX: expect.closeTo(cropX! + 0.2) });
  await drag([2.2, 3], [5.2, 3]);
  expect(object('a').left).toBeCloseTo(5);
});

test.each([
  ['the facing page', 'spread', 9],
  ['another photo', 'page', 5],
] as const)(
  'in the instant editor, returns a photo that is dropped on %s, to find a place for it',
  async (_, kind, way) => {
    const happened = vi.fn();
    const photos = [photo('a', box(1, 2, 3, 3)), photo('b', box(6, 2, 3, 3))];
    const { drag, object } = await show(photos, instantPolicy, { happened }, kind);
    // A move to a free place nearby does change the record, from 1 to 2. The second drag ends over
    // the other half of the page or over photo b, and is reported without changing the record.
    await drag([1.2, 3], [2.2, 3]);
    expect(object('a').left).toBeCloseTo(2);
    await drag([2.2, 3], [2.2 + way, 3]);
    expect(object('a').left).toBeCloseTo(2);
    // The place is the middle of the dragged photo: 2 + 1.5 + 9 = 12.5 on the facing page, or 8.5
    // on the other photo. The precision of 0 allows x to be off by less than half a centimetre,
    // which leaves room for snapping.
    const place = { x: expect.closeTo(3.5 + way, 0), y: expect.closeTo(3.5) };
    expect(happened).toHaveBeenLastCalledWith({ kind: 'dropped', photo: object('a'), place });
  },
);

test('a long press picks up a photo and leaves its holder in place', async () => {
  const happened = vi.fn();
  const { mouse, follow, object } = await show([photo('a', box(2, 2, 4, 3))], proPolicy, { happened });
  mouse('mousedown', [3, 3]);
  // Nothing moves while the press is held, and the report comes after a delay, hence the waiting.
  // The later move and release belong to the picked photo, so they must not shift the holder.
  await vi.waitFor(() =>
    expect(happened).toHaveBeenCalledWith({
      kind: 'picked',
      photo: object('a'),
      at: expect.objectContaining({ x: expect.any(Number) }),
    }),
  );
  mouse('mousemove', [9, 3]);
  mouse('mouseup', [9, 3]);
  await follow();
  expect(object('a').left).toBe(2);
});

test('keeps the crop of a photo when a shaky finger picks it up', async () => {
  const happened = vi.fn();
  const { drag, mouse, object } = await show([photo('a', box(2, 2, 4, 4))], instantPolicy, { happened });
  const { cropX } = object('a');
  mouse('mousedown', [4, 4]);
  mouse('mousemove', [3.9, 4]);
  await vi.waitFor(() => expect(happened).toHaveBeenCalledWith(expect.objectContaining({ kind: 'picked' })));
  mouse('mouseup', [3.9, 4]);
  await drag([4, 4], [3.8, 4]);
  // The 0.1 of the shaky press must be gone: starting from the old crop, the drag adds 0.2. If the
  // shake had been kept, the result would be 0.3.
  expect(object('a').cropX).toBeCloseTo(cropX! + 0.2);
});

test('in the simple editor, a handle moves the holder, and a click reports the object under it', async () => {
  const happened = vi.fn();
  const { drag, mouse, object } = await show([photo('a', box(2, 3, 4, 4))], simplePolicy, { happened });
  const { cropX } = object('a');
  // Starts at the middle of the upper edge, where this policy has a handle that moves the holder
  // by 3 without touching the crop. The selecting click of `drag` causes the first report below,
  // and the end of the move the second.
  await drag([4, 3], [7, 3]);
  expect(object('a')).toMatchObject({ left: expect.closeTo(5), cropX });
  // The right mouse button opens a menu.
  for (const type of ['mousedown', 'mouseup']) mouse(type, [7, 5], { button: 2 });
  // The lists must have the same length, so the press with the right button may not add a third
  // report.
  expect(happened.mock.calls).toMatchObject([
    [{ kind: 'clicked', object: { elementId: 'a' }, place: { x: expect.closeTo(4), y: expect.closeTo(3) } }],
    [{ kind: 'placed' }],
  ]);
});

test('selects the objects that an undo changed, if they can all be selected', async () => {
  const ground = { ...photo('ground', box(0, 0, 20, 10)), elementType: 'background' } as PageObject;
  // Each case has a policy, the selection expected after the undo, and objects to put below the
  // photos. The background moves along with the photos but can't be selected, so nothing is
  // selected at all, not just the two photos.
  for (const [policy, selected, others = []] of [
    [proPolicy, ['a', 'b']],
    [proPolicy, [], [ground]],
    [simplePolicy, []],
  ] as const) {
    const { editor } = await show([...others, photo('a', box(1, 1, 4, 4)), photo('b', box(8, 1, 4, 4))], policy);
    editor.change('object_change', (project) =>
      mapObjects(project, (object) => ({ ...object, left: object.left + 1 })),
    );
    editor.history.undo();
    expect(editor.selection()).toEqual(selected);
  }
});

test('keeps locked objects in place, and lets the photo below a fixed one be moved', async () => {
  const { drag, object } = await show([
    photo('a', box(2, 2, 4, 4)),
    { ...photo('locked', box(10, 2, 4, 4)), isLockedByDesign: true },
    { ...photo('doors', box(0, 0, 20, 10)), isLockedByDesign: true, isContentLockedByDesign: true },
  ]);
  // The object "doors" covers the whole page on top of the others, so each press has to pass
  // through it. Photo a goes from 2 to 4, while the locked one below the second press stays at 10.
  // Rounding absorbs small shifts from snapping.
  await drag([3, 5], [5, 6]);
  await drag([11, 5], [13, 6]);
  expect(['a', 'locked', 'doors'].map((id) => Math.round(object(id).left))).toEqual([4, 10, 0]);
});

test('shrinks a text to fit its box, but keeps it readable', async () => {
  const { editor } = await show([{ ...text, ...box(2, 2, 4, 1), boxFill: 'transparent' }], simplePolicy);
  // Reads the record right after the change, without the stage, so the fitting must be part of
  // what the editor does.
  const type = (words: string) => {
    editor.change('text', (project) => withObjects(project, ['text'], (each) => ({ ...each, text: words }) as Text));
    return editor.page()!.objects[0] as Text;
  };
  expect(type('Sea')).toMatchObject({ fontSize: 12, height: 1 });
  expect(type('The sea was calm when we arrived')).toMatchObject({ height: 1, width: 4 });
  expect((editor.page()!.objects[0] as Text).fontSize).toBeLessThan(12);
  // The text is far too long for 4 by 1 cm at any readable size, so the font stops shrinking at 5.
  expect(type('The sea was calm when we arrived. '.repeat(9)).fontSize).toBe(5);
});

test('draws nothing more once it is disposed', async () => {
  const { stage } = await show([photo('a', box(2, 2, 4, 3))]);
  // Leaves a drawing waiting for the next frame when the stage is disposed. The stage is taken off
  // the list, so it isn't disposed twice, and the canvas must count as destroyed at once, without
  // waiting for the promise.
  stage.canvas.requestRenderAll();
  void open.pop()!.dispose();
  expect(stage.canvas.destroyed).toBe(true);
});

test('opens a photo on a double tap, as on a double click', async () => {
  const happened = vi.fn();
  const { stage } = await show([photo('a', box(2, 3, 4, 4))], simplePolicy, { happened });
  const canvas = stage.canvas.upperCanvasEl;
  const { left, top } = canvas.getBoundingClientRect();
  // The finger is at (4, 5), the middle of the photo. As with the mouse, the start goes to the
  // canvas and the end to the document.
  const touch = new Touch({
    identifier: 1,
    target: canvas,
    clientX: left + 4 * PIXELS,
    clientY: top + 5 * PIXELS,
  });
  const tap = () => {
    canvas.dispatchEvent(new TouchEvent('touchstart', { touches: [touch], changedTouches: [touch], bubbles: true }));
    document.dispatchEvent(new TouchEvent('touchend', { changedTouches: [touch], bubbles: true }));
  };
  // Counts only the reports of an opened photo, because taps may cause others. Two taps in quick
  // succession must give exactly one, and the first alone none.
  const opened = () => happened.mock.calls.filter(([{ kind }]) => kind === 'opened').length;
  tap();
  expect(opened()).toBe(0);
  tap();
  expect(opened()).toBe(1);
});
